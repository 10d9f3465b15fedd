/*
 * Turns coin ledger entries into a title and a signed amount.
 */
import type { CoinLedgerEntry } from '@/api/shop'

const SOURCES = new Map([
  ['1', '单词听写'],
  ['2', '单词21天抗遗忘'],
  ['3', 'AI阅读'],
  ['4', '连词成句'],
  ['5', '语音消消乐'],
  ['6', '单词消消乐'],
  ['7', '兑换扣除'],
  ['8', '兑换拒绝退回'],
  ['9', '勋章奖励'],
  ['11', '单词听写助手'],
  ['12', '音标学习'],
])

export function getTitle({ source, remark }: Partial<CoinLedgerEntry>) {
  // The keys are text, so 7 and '7' find the same label.
  const label = SOURCES.get(String(source)) ?? '学币变动'
  return remark ? `${label} - ${remark}` : label
}

type Change = Partial<Pick<CoinLedgerEntry, 'addIntegral'>>

/**
 * An undefined amount becomes NaN, which fails the comparison, so no plus sign appears.
 */
export const isGain = ({ addIntegral }: Change) => Number(addIntegral) >= 0
export const getAmountText = (entry: Change) => `${isGain(entry) ? '+' : ''}${entry.addIntegral ?? ''}`
