import type { DictationResult } from '@/api/dictation'
import { formatTime2 } from '@/shared/results/figures'

type Result = Partial<DictationResult>

export const COIN_NOTE = '注：此模式单个单词，单日最多奖励1学币'

export const isOnline = ({ businessType }: Result) => businessType === 2
export const coinsOf = ({ integralNumber }: Result) => Math.max(Number(integralNumber) || 0, 0)
export const orderText = ({ type }: Result) => (type === 1 ? '顺序听词' : '乱序听词')

/** Returns the figures of a result. A dictation on paper has no right and wrong words, as the app doesn't know what was written. */
export function figuresOf(record: Result) {
  const [wordCount, rightCount] = [record.number ?? 0, record.trueNumber ?? 0]
  const rightAndWrong = [
    { label: '正确单词', value: rightCount },
    { label: '错误单词', value: wordCount - rightCount },
  ]
  return [
    ...(isOnline(record) ? rightAndWrong : [{ label: '听写顺序', value: orderText(record) }]),
    { label: '单词量', value: wordCount },
    { label: '总用时', value: formatTime2(record.useTime) },
  ]
}
