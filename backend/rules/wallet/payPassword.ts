/*
 * Keeps a parent's pay password as a digest and compares it with the one sent along with a
 * request.
 */
import { Refusal } from '../../refusal'
import { addParentFields, type Parent } from '../../state'
import { checkDigest } from '../passwords'

interface PayPassword {
  /** MD5 digest; empty until the parent has set a pay password. */
  payPassword: string
}

declare module '../../state' {
  interface Parent extends PayPassword {}
}

addParentFields<PayPassword>(() => ({ payPassword: '' }))

export function setPayPassword(parent: Parent, digest: unknown) {
  parent.payPassword = checkDigest(digest)
}

export function checkPayPassword(parent: Parent, digest: unknown) {
  if (!parent.payPassword) throw new Refusal('请先设置支付密码')
  // Only the digest from the request is lowercased, so the stored one must already be in lower
  // case.
  if (typeof digest !== 'string' || digest.toLowerCase() !== parent.payPassword) throw new Refusal('支付密码错误')
}
