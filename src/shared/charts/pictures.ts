import { getOssDataUrl } from '@/http/hosts'

/** A picture of the paper report or the learning report. */
export const reportPicture = (path: string) => getOssDataUrl(`data/front-end-assets/parents/static/imgs/${path}`)

/** The medal of a knowledge point's level, 0 to 5; a grey one for anything else. */
export const medalPicture = (level?: number | null) =>
  reportPicture(`common/li-ke-medal-${[0, 1, 2, 3, 4, 5].includes(level ?? -1) ? level : null}.png`)
