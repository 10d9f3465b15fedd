import type { Parent } from '../../state'
import { balanceOf, yuanOf } from './money'
import './payPassword'
import './provider'

/** What the user record tells of the wallet. */
export const walletProfileOf = (parent: Parent) => ({
  points: yuanOf(balanceOf(parent)),
  isPayPassword: Number(!!parent.payPassword),
  isOpenId: Number(parent.isWechatBound),
})
