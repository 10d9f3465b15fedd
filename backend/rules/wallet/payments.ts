import { randomBytes } from 'node:crypto'
import dayjs from 'dayjs'
import { PaymentMethod, PayOrderStatus, type PayOrderType, type YeePayOrderRequest } from '@/api/payments'
import type { RefundRequest } from '@/api/yeePay'
import { Refusal } from '../../refusal'
import { addParentFields, nextId, state, type Parent } from '../../state'
import { hasCome, reviewTimeOf } from '../clock'
import { textOf } from '../fields'
import { timeOn } from '../ledger'
import { balanceOf, changeBalance, changeBalanceAt, centsOf, checkBalance, MoneyReason } from './money'
import { checkPayPassword } from './payPassword'

/*
 * Orders and their payment, whatever is bought. Nothing here waits for anything, so two requests
 * can never spend the same money.
 */

export interface Payment<Item = unknown> {
  id: number
  type: PayOrderType
  title: string
  /** What its seller wants to remember. */
  item: Item
  method: PaymentMethod
  status: PayOrderStatus
  /** The price, and the part of it that the balance pays. */
  cents: number
  walletCents: number
  createTime: string
  payTime?: string
  remark?: string
  /** When the refund that was asked for goes through. */
  refundTime?: string
  /** The secret by which WeChat and the cashier know it. */
  ticket: string
}

interface Payments {
  payments: Payment[]
}

declare module '../../state' {
  interface Parent extends Payments {}
}

addParentFields<Payments>(() => ({ payments: [] }))

type Offer<Item> = Pick<Payment<Item>, 'title' | 'cents' | 'item'>

interface Seller<Request, Item> {
  /** Checks a request and names its price. It changes nothing, and may refuse. */
  offer(parent: Parent, request: Request): Offer<Item>
  /** Hands over what was paid, once. It may not refuse. `day` is given in a made-up past. */
  deliver(parent: Parent, payment: Payment<Item>, day?: string): void
  /** Takes it back for a refund, or refuses. */
  takeBack(parent: Parent, payment: Payment<Item>): void
}

const sellers = new Map<PayOrderType, Seller<YeePayOrderRequest, unknown>>()

/** The payment provider counts apart from this server. */
const FIRST_ORDER_NUMBER = 5_000_000_000

/** By this number the app pays, refunds and fills in the form of an order; the lists know it by its `id`, too. */
export const orderNumberOf = ({ id }: Payment) => FIRST_ORDER_NUMBER + id

const HOURS_TO_PAY = 24
const DAYS_TO_REFUND = 7
const LONGEST_REASON = 200

function record<Item>(parent: Parent, order: Omit<Payment<Item>, 'id' | 'status' | 'createTime' | 'ticket'>, day?: string) {
  const ticket = randomBytes(16).toString('hex')
  const payment: Payment<Item> = { ...order, id: nextId(), status: PayOrderStatus.Unpaid, createTime: timeOn(day), ticket }
  parent.payments.push(payment)
  return payment
}

function settle(parent: Parent, payment: Payment, day?: string) {
  const reason = payment.method === PaymentMethod.Wallet ? MoneyReason.WalletPayment : MoneyReason.CombinedPayment
  if (payment.walletCents) changeBalance(parent, -payment.walletCents, reason, day)
  payment.status = PayOrderStatus.Paid
  payment.payTime = timeOn(day)
  sellers.get(payment.type)!.deliver(parent, payment, day)
}

/** The money goes back the way it came: the wallet gets only its own part. */
function finishRefund(parent: Parent, payment: Payment, time: string) {
  if (payment.walletCents) changeBalanceAt(parent, payment.walletCents, MoneyReason.Refund, time)
  payment.status = PayOrderStatus.Refunded
}

/** Orders that nobody has paid expire, and refunds go through. */
export function updatePayments(parent: Parent) {
  for (const payment of parent.payments) {
    const { status, createTime, refundTime } = payment
    if (status === PayOrderStatus.Unpaid && dayjs().diff(createTime, 'hour') >= HOURS_TO_PAY) payment.status = PayOrderStatus.Expired
    if (status === PayOrderStatus.Refunding && refundTime && hasCome(refundTime)) finishRefund(parent, payment, refundTime)
  }
}

/** Newest first, each in its present state. */
export function paymentsOf(parent: Parent) {
  updatePayments(parent)
  return parent.payments.toSorted((one, other) => other.createTime.localeCompare(one.createTime) || other.id - one.id)
}

/** Makes orders of `type` payable, and gives their seller the way to them. */
export function sell<Request extends YeePayOrderRequest, Item>(type: Request['type'], seller: Seller<Request, Item>) {
  sellers.set(type, seller)
  return {
    ordersOf: (parent: Parent) => paymentsOf(parent).filter((payment) => payment.type === type) as Payment<Item>[],

    /** An order of a made-up past. Only a paid one moves money and is delivered. */
    addPast(parent: Parent, day: string, past: Offer<Item> & Partial<Pick<Payment, 'walletCents' | 'status'>>) {
      const { status = PayOrderStatus.Paid, walletCents = 0, ...offer } = past
      const withWallet = walletCents < offer.cents ? PaymentMethod.Combined : PaymentMethod.Wallet
      const payment = record(parent, { ...offer, type, walletCents, method: walletCents ? withWallet : PaymentMethod.Wechat }, day)
      if (status === PayOrderStatus.Paid) settle(parent, payment, day)
      else payment.status = status
      return payment
    },
  }
}

function walletPartOf(parent: Parent, { payment, payPassword, points }: YeePayOrderRequest, cents: number) {
  if (payment === PaymentMethod.Wechat) return 0
  if (payment !== PaymentMethod.Wallet && payment !== PaymentMethod.Combined) throw new Refusal('不支持该支付方式')
  checkPayPassword(parent, payPassword)
  const part = payment === PaymentMethod.Wallet ? cents : centsOf(points)
  if (payment === PaymentMethod.Combined && part >= cents) throw new Refusal('组合支付金额异常，请重新选择支付方式')
  checkBalance(parent, part)
  return part
}

/** What WeChat or the cashier has to collect. */
export const centsDue = ({ cents, walletCents }: Payment) => cents - walletCents

/** What is bought, however it is paid. */
const purchaseOf = ({ type, item, cents }: Pick<Payment, 'type' | 'item' | 'cents'>) => JSON.stringify([type, item ?? cents])

/** Paid at once if the balance pays it all. It takes the place of those for the same that nobody has paid: they can't be paid as well. */
export function placeOrder(parent: Parent, request: YeePayOrderRequest) {
  const { type } = request
  const offer = sellers.get(type)?.offer(parent, request)
  if (!offer) throw new Refusal('不支持该订单类型')
  const walletCents = walletPartOf(parent, request, offer.cents)
  for (const earlier of parent.payments)
    if (earlier.status === PayOrderStatus.Unpaid && purchaseOf(earlier) === purchaseOf({ type, ...offer }))
      earlier.status = PayOrderStatus.Expired
  const payment = record(parent, { ...offer, type, method: request.payment, walletCents })
  if (!centsDue(payment)) settle(parent, payment)
  return payment
}

export function orderWithTicket(ticket: string) {
  const hasIt = (payment: Payment) => payment.ticket === ticket
  const parent = state.parents.find(({ payments }) => payments.some(hasIt))
  return parent && { parent, payment: paymentsOf(parent).find(hasIt)! }
}

/** WeChat or the cashier has the money. However often they say so, it counts once. Gives whether the order is paid. */
export function takePaidNotice(ticket: string) {
  const order = orderWithTicket(ticket)
  if (!order) return false
  const { parent, payment } = order
  if (payment.status === PayOrderStatus.Unpaid) {
    // The balance may have gone elsewhere since a combined payment was begun.
    if (payment.walletCents <= balanceOf(parent)) settle(parent, payment)
    else Object.assign(payment, { status: PayOrderStatus.Failed, remark: '余额不足，未扣款' })
  }
  return payment.status === PayOrderStatus.Paid
}

/** Takes back what was bought, so that it can't be used while the refund is looked at. */
export function askForRefund(parent: Parent, { orderId, description, payPassword }: RefundRequest) {
  checkPayPassword(parent, payPassword)
  const reason = textOf(description)
  if (!reason) throw new Refusal('请填写退款原因')
  if (reason.length > LONGEST_REASON) throw new Refusal(`退款原因最多${LONGEST_REASON}字`)
  const payment = parent.payments.find((order) => orderNumberOf(order) === Number(orderId))
  if (!payment) throw new Refusal('订单不存在')
  if (payment.status !== PayOrderStatus.Paid) throw new Refusal('该订单当前不能退款')
  if (dayjs().diff(payment.createTime, 'day', true) > DAYS_TO_REFUND) throw new Refusal('已超过七天无理由退款，请联系客服处理')
  sellers.get(payment.type)!.takeBack(parent, payment)
  Object.assign(payment, { status: PayOrderStatus.Refunding, remark: reason, refundTime: reviewTimeOf(timeOn()) })
}
