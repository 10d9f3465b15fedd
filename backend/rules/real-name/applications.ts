import type { BankCardChangeRequest, RealNameApplication, RealNameApplyRequest } from '@/api/realName'
import { Refusal } from '../../refusal'
import { addParentFields, type Parent } from '../../state'
import { cardOf, identityOf, type Card, type Identity } from './forms'

/*
 * Nobody sits behind this back-end: an application or a change of the card is decided some seconds
 * after it was sent. No timer runs; whoever asks next finds the decision made, also after a restart.
 */

export const REVIEW_MS = 5000
/** The one input that fails a review: a card whose number ends so. */
const REFUSED_ENDING = '0000'
const REFUSAL = '银行卡信息核验未通过，请更换银行卡'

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
  /** The latest application. Its card is the one in force: a change that has passed replaces it. */
  realName: (Review & { identity: Identity; cardChange?: Review }) | null
}

declare module '../../state' {
  interface Parent extends RealName {}
}

addParentFields<RealName>(() => ({ realName: null }))

const remarkOn = (review?: Review) => (review?.status === Status.Refused ? REFUSAL : '')

/** Makes the decision that is due, and writes what has passed into the user record. */
export function finishReview({ realName, profile }: Parent) {
  const review = realName?.cardChange ?? realName
  if (!realName || review?.status !== Status.Pending || Date.now() < review.sentAt + REVIEW_MS) return
  const { bankCardNo, bankName, bankCode } = review.card
  review.status = bankCardNo.endsWith(REFUSED_ENDING) ? Status.Refused : Status.Approved
  if (review.status === Status.Refused) return
  realName.card = review.card
  Object.assign(profile, { verification: 1, verificationName: realName.identity.name, bankCard: bankCardNo, bankName, bankCode })
}

/** Before money comes or goes. Afterwards the profile's name and card are up to date. */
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

export function apply(parent: Parent, form: RealNameApplyRequest, sentAt = Date.now()) {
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
