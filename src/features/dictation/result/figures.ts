import type { DictationResult } from '@/api/dictation'
import { formatTime2 } from '@/shared/results/figures'

type Result = Partial<DictationResult>

export const COIN_NOTE = '注：此模式单个单词，单日最多奖励1学币'

export const isOnline = ({ businessType }: Result) => businessType === 2
export const coinsOf = ({ integralNumber }: Result) => Math.max(Number(integralNumber) || 0, 0)
export const orderText = ({ type }: Result) => (type === 1 ? '顺序听词' : '乱序听词')

/** Only typed answers can be counted right or wrong. */
export function figuresOf(record: Result) {
  const [words, right] = [record.number ?? 0, record.trueNumber ?? 0]
  const judged = [
    { label: '正确单词', value: right },
    { label: '错误单词', value: words - right },
  ]
  return [
    ...(isOnline(record) ? judged : [{ label: '听写顺序', value: orderText(record) }]),
    { label: '单词量', value: words },
    { label: '总用时', value: formatTime2(record.useTime) },
  ]
}
