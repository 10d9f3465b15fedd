import { getOssDataUrl } from '@/http/hosts'

/** Returns the address of a picture of the paper report or the learning report. */
export const reportPicture = (path: string) => getOssDataUrl(`data/front-end-assets/parents/static/imgs/${path}`)

/** Returns the picture of the medal for a level of knowledge, from 0 to 5. For any other value, the medal is grey. */
export const medalPicture = (level?: number | null) =>
  reportPicture(`common/li-ke-medal-${[0, 1, 2, 3, 4, 5].includes(level ?? -1) ? level : null}.png`)
