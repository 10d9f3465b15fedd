import { OSS_IMAGE_BASE } from '@/http/hosts'

/* The seven ranks of the battle. A player's `sort` counts them from 1. */

export const levlname = ['闪耀青铜', '勤奋黑铁', '坚韧白银', '超凡学神', '传奇学霸', '至尊学圣', '非凡王者']

/** The small emblem that stands beside a name. */
export const levelimg = (sort: number) => `${OSS_IMAGE_BASE}/level/pklv${sort}.png`

/** The large emblem, grey while the rank is still to be reached. */
export const emblemOf = (sort: number, reached = true) => `${OSS_IMAGE_BASE}/level/pk/${reached ? 'pka' : 'pk'}${sort}.png`
