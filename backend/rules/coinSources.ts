import type { CoinLedgerEntry } from '@/api/shop'
import type { Parent } from '../state'

/** The app's numbers for where coins come from. A grant's reason is one of these names, perhaps with "：" and a remark. */
const SOURCES = new Map([
  ['单词听写', 1],
  ['21天抗遗忘', 2],
  ['阅读练习', 3],
  ['句型分析', 3],
  ['分句朗读', 3],
  ['连词成句', 4],
  ['语音消消乐', 5],
  ['单词消消乐', 6],
  ['兑换扣除', 7],
  ['兑换拒绝退回', 8],
  ['勋章奖励', 9],
  ['单词听写助手', 11],
  ['音标学习', 12],
])

/** Sign-ins, tasks and battles have no number: their whole reason is the remark. */
const OTHER = 0

/** The coin log as the app lists it, newest first. */
export const coinChangesOf = ({ coinLog }: Parent) =>
  coinLog
    .map(({ time, amount, reason }, index): CoinLedgerEntry => {
      const [name = '', ...remark] = reason.split('：')
      const source = SOURCES.get(name) ?? OTHER
      return { id: index + 1, source, remark: source === OTHER ? reason : remark.join('：'), addIntegral: amount, createTime: time }
    })
    .reverse()
