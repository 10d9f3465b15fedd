import { getOssImageUrl } from '@/http/hosts'

export const phoneticPicture = (name: string) => getOssImageUrl(`images/yinbiao/${name}.png`)

/** A background for the videos, seen until their first frame has come. */
export const VIDEO_COVER = `#d9ecff url(${phoneticPicture('video-cover')}) center / contain no-repeat`
