import type { BankCardChangeRequest, RealNameApplication, RealNameApplyRequest } from '@/api/realName'
import { Refusal } from '../../refusal'
import { addParentFields, type Parent } from '../../state'
import { cardOf, identityOf, type Card, type Identity } from './forms'

/*
 * An application, or a change of the bank card, is approved or refused automatically some seconds after it was sent. There is no
 * timer, because a restart would stop it: requests that need the result call `finishReview` first.
 */

export const REVIEW_MS = 5000
/** A bank card whose number ends with these digits is refused, so that a refusal can be tried out. */
const REFUSED_ENDING = '0000'
const REFUSAL_REASON = '银行卡信息核验未通过，请更换银行卡'

enum Status {
  Pending,
  Approved,
  Refused,
}

interface Review {
  card: Card
  sentAt: number
  status: Status
}

interface RealName {
  /** The parent's latest application, with their identity and bank card. `cardChange` is a later application for another card. */
  realName: (Review & { identity: Identity; cardChange?: Review }) | null
}

declare module '../../state' {
  interface Parent extends RealName {}
}

addParentFields<RealName>(() => ({ realName: null }))

const remarkOn = (review?: Review) => (review?.status === Status.Refused ? REFUSAL_REASON : '')

/** Approves or refuses what has been in review long enough. Approved data is copied to the user's profile. */
export function finishReview({ realName, profile }: Parent) {
  const review = realName?.cardChange ?? realName
  if (!realName || review?.status !== Status.Pending || Date.now() < review.sentAt + REVIEW_MS) return
  const { bankCardNo, bankName, bankCode } = review.card
  review.status = bankCardNo.endsWith(REFUSED_ENDING) ? Status.Refused : Status.Approved
  if (review.status === Status.Refused) return
  realName.card = review.card
  Object.assign(profile, { verification: 1, verificationName: realName.identity.name, bankCard: bankCardNo, bankName, bankCode })
}

/** Refuses a parent without an approved real name. Before that, finishes a review that is due, which updates the parent's profile. */
export function checkVerified(parent: Parent) {
  finishReview(parent)
  if (parent.profile.verification !== 1) throw new Refusal('请先完成实名认证')
}

export function applicationOf(parent: Parent): RealNameApplication | null {
  finishReview(parent)
  if (!parent.realName) return null
  const { identity, card, status, cardChange } = parent.realName
  return {
    ...identity,
    // The parent sees the card that is being reviewed, though money still goes to the old one.
    ...(cardChange?.status === Status.Pending ? cardChange.card : card),
    mobile: parent.phone,
    status,
    remark: remarkOn(parent.realName),
    updateInfoStatus: cardChange?.status ?? null,
    updateInfoRemark: remarkOn(cardChange),
  }
}

export function submitApplication(parent: Parent, form: RealNameApplyRequest, sentAt = Date.now()) {
  finishReview(parent)
  if (parent.realName?.status === Status.Pending) throw new Refusal('实名认证审核中，请耐心等待')
  if (parent.realName?.status === Status.Approved) throw new Refusal('您已完成实名认证')
  parent.realName = { identity: identityOf(form), card: cardOf(form), sentAt, status: Status.Pending }
}

export function changeCard(parent: Parent, form: BankCardChangeRequest) {
  finishReview(parent)
  const { realName } = parent
  if (realName?.status !== Status.Approved) throw new Refusal('请先完成实名认证')
  if (realName.cardChange?.status === Status.Pending) throw new Refusal('银行卡变更审核中，请耐心等待')
  const { name, idCard } = realName.identity
  if (form.bankAccountName !== name || form.licenceNo !== idCard) throw new Refusal('持卡人须与实名信息一致')
  realName.cardChange = { card: cardOf(form), sentAt: Date.now(), status: Status.Pending }
}
