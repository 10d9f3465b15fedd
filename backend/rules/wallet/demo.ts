import type { Parent } from '../../state'
import { addDays, today } from '../ledger'
import { digestOf } from '../passwords'
import { bookMoney, MoneyReason } from './money'
import { setPayPassword } from './payPassword'
import { topUps } from './topUps'

const DEMO_PAY_PASSWORD = '123456'

/** Two top-ups, the later one still young enough for a refund, and a reward: 568.80 yuan. */
export function demoWallet(parent: Parent) {
  const daysAgo = (count: number) => addDays(today(), -count)
  setPayPassword(parent, digestOf(DEMO_PAY_PASSWORD))
  parent.isWechatBound = true
  parent.profile.verification = 1
  topUps.addPast(parent, daysAgo(40), { title: '余额充值', cents: 450_00, item: null })
  bookMoney(parent, 18_80, MoneyReason.Reward, daysAgo(12))
  topUps.addPast(parent, daysAgo(2), { title: '余额充值', cents: 100_00, item: null })
}
