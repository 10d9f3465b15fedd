import type { CoinLedgerEntry } from '@/api/shop'
import type { Parent } from '../state'

/** The app's number for each source of coins. A reason in the coin log begins with such a name: "兑换扣除：铅笔". */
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

/** Stands for all other sources, such as sign-ins, tasks and battles. For these, the app shows the whole reason. */
const OTHER = 0

/** Returns the coin log in the app's format, newest entry first. */
export const coinChangesOf = ({ coinLog }: Parent) =>
  coinLog
    .map(({ time, amount, reason }, index): CoinLedgerEntry => {
      const [name = '', ...remark] = reason.split('：')
      const source = SOURCES.get(name) ?? OTHER
      return { id: index + 1, source, remark: source === OTHER ? reason : remark.join('：'), addIntegral: amount, createTime: time }
    })
    .reverse()
