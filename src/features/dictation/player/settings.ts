/*
 * Defines the option values that the player compares with, the rows of the settings sheet, and the
 * values used where a configuration has gaps.
 */
import type { DictationConfig } from '@/api/dictation'

export const CHINESE = 2
export const BOTH_LANGUAGES = 3
/**
 * Shares its number with `CHINESE`, but is a value of `playOrder`, not of `playMode`.
 */
export const RANDOM_ORDER = 2

/** The rows of the settings sheet. `options` maps each value to its text. */
export const SETTINGS: { name: keyof DictationConfig; label: string; options: Record<number, string> }[] = [
  { name: 'playMode', label: '播放模式', options: { 1: '读英文', [CHINESE]: '读中文', [BOTH_LANGUAGES]: '英+中' } },
  { name: 'playOrder', label: '播放顺序', options: { 1: '顺序', [RANDOM_ORDER]: '随机' } },
  { name: 'playInterval', label: '播放间隔', options: { 5: '5秒', 10: '10秒', 15: '15秒' } },
  { name: 'playTimes', label: '播放次数', options: { 1: '1次', 2: '2次', 3: '3次' } },
]

/**
 * `||` also replaces 0 and null, so a `playInterval` of 0 becomes 5.
 */
export const withDefaults = ({ playMode, playOrder, playInterval, playTimes }: Partial<DictationConfig> = {}): DictationConfig => ({
  playMode: playMode || 1,
  playOrder: playOrder || 1,
  playInterval: playInterval || 5,
  playTimes: playTimes || 1,
})
