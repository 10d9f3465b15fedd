import { OSS_IMAGE_BASE } from '@/http/hosts'

/* The seven ranks of the battle, lowest first. A player's `sort` is the number of their rank, from 1. */

export const levlname = ['闪耀青铜', '勤奋黑铁', '坚韧白银', '超凡学神', '传奇学霸', '至尊学圣', '非凡王者']

/** The small emblem beside a player's name. */
export const levelimg = (sort: number) => `${OSS_IMAGE_BASE}/level/pklv${sort}.png`

/** The large emblem. It is grey if the player has not reached the rank. */
export const emblemOf = (sort: number, isReached = true) => `${OSS_IMAGE_BASE}/level/pk/${isReached ? 'pka' : 'pk'}${sort}.png`
