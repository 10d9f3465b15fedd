import { getOssImageUrl } from '@/http/hosts'

/** The brush stroke under a heading. */
export const TITLE_STROKE = getOssImageUrl('/images/me/record/title-bg.png')
