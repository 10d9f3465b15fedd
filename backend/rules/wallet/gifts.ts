import { randomInt } from 'node:crypto'
import type { PointsTransfer } from '@/api/points'
import { Refusal } from '../../refusal'
import { addParentFields, nextId, state, type Parent } from '../../state'
import { hasPassed, timeAfter } from '../clock'
import { timeOn } from '../ledger'
import { centsOf, changeBalance, changeBalanceAt, MoneyReason, yuanOf } from './money'
import { checkPayPassword } from './payPassword'

/*
 * Parents can give some of their balance away as a code. The money leaves the giver's wallet at once and goes to the parent who
 * enters the code. If no one has entered it after 30 days, the giver gets the money back.
 */

const MIN_CENTS = 100_00
const DAYS_VALID = 30
/** Without 0, O, 1 and I, which are easily confused when a code is typed in. */
const CODE_CHARACTERS = '23456789ABCDEFGHJKLMNPQRSTUVWXYZ'
const CODE_LENGTH = 12

export enum GiftStatus {
  Waiting,
  Received,
  Returned,
}

interface Gift {
  id: number
  code: string
  cents: number
  status: GiftStatus
  expiredTime: string
  /** The id of the parent who has redeemed the code. */
  receiver?: number
}

interface BalanceGifts {
  /** The gifts that this parent has made, oldest first. */
  balanceGifts: Gift[]
}

declare module '../../state' {
  interface Parent extends BalanceGifts {}
}

addParentFields<BalanceGifts>(() => ({ balanceGifts: [] }))

const newCode = () => Array.from({ length: CODE_LENGTH }, () => CODE_CHARACTERS[randomInt(CODE_CHARACTERS.length)]).join('')

/** Demo data passes an earlier `day`. */
export function addGift(giver: Parent, cents: number, day?: string) {
  changeBalance(giver, -cents, MoneyReason.GiftMade, day)
  const expiredTime = timeAfter(timeOn(day), DAYS_VALID, 'day')
  const gift: Gift = { id: nextId(), code: newCode(), cents, status: GiftStatus.Waiting, expiredTime }
  giver.balanceGifts.push(gift)
  return gift
}

/** Returns the new gift's code. */
export function makeGift(giver: Parent, yuan: unknown, payPassword: unknown) {
  checkPayPassword(giver, payPassword)
  const cents = centsOf(yuan)
  if (cents < MIN_CENTS) throw new Refusal(`最低赠送${yuanOf(MIN_CENTS)}余额`)
  return addGift(giver, cents).code
}

export function receiveGift(receiver: Parent, typed = '') {
  const code = typed.trim().toUpperCase()
  const gift = state.parents.flatMap(({ balanceGifts }) => balanceGifts).find((known) => known.code === code)
  if (!gift) throw new Refusal('兑换码不存在')
  if (gift.status === GiftStatus.Received) throw new Refusal(gift.receiver === receiver.id ? '您已领取' : '该兑换码已被使用')
  if (gift.status === GiftStatus.Returned || hasPassed(gift.expiredTime)) throw new Refusal('该兑换码已过期')
  Object.assign(gift, { status: GiftStatus.Received, receiver: receiver.id })
  changeBalance(receiver, gift.cents, MoneyReason.GiftReceived)
}

export function returnExpiredGifts(giver: Parent) {
  for (const gift of giver.balanceGifts) {
    if (gift.status !== GiftStatus.Waiting || !hasPassed(gift.expiredTime)) continue
    gift.status = GiftStatus.Returned
    changeBalanceAt(giver, gift.cents, MoneyReason.Refund, gift.expiredTime)
  }
}

/** Newest first. */
export const giftsOf = ({ balanceGifts }: Parent) =>
  balanceGifts.toReversed().map(({ id, code, cents, status, expiredTime }): PointsTransfer => {
    return { id, code, points: yuanOf(cents), status, expiredTime }
  })
