import type { Parent } from '../../state'
import { updateWallet } from './updateWallet'
import { balanceOf, yuanOf } from './money'
import './payPassword'
import './provider'

/** The fields of the user's profile that belong to the wallet. */
export function walletProfileOf(parent: Parent) {
  updateWallet(parent)
  return {
    points: yuanOf(balanceOf(parent)),
    isPayPassword: Number(!!parent.payPassword),
    isOpenId: Number(parent.isWechatBound),
  }
}
