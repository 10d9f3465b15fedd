import { getOssImageUrl } from '@/http/hosts'

export const phoneticPicture = (name: string) => getOssImageUrl(`images/yinbiao/${name}.png`)

/** The background of a video, visible until its first frame has loaded. */
export const VIDEO_COVER = `#d9ecff url(${phoneticPicture('video-cover')}) center / contain no-repeat`
