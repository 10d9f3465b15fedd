import type { Parent } from '../../state'
import { catchUp } from './catchUp'
import { balanceOf, yuanOf } from './money'
import './payPassword'
import './provider'

/** What the user record tells of the wallet. */
export function walletProfileOf(parent: Parent) {
  catchUp(parent)
  return {
    points: yuanOf(balanceOf(parent)),
    isPayPassword: Number(!!parent.payPassword),
    isOpenId: Number(parent.isWechatBound),
  }
}
