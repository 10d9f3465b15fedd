import { randomBytes } from 'node:crypto'
import dayjs from 'dayjs'
import { PaymentMethod, PayOrderStatus, type PayOrderType, type YeePayOrderRequest } from '@/api/payments'
import type { RefundRequest } from '@/api/yeePay'
import { Refusal } from '../../refusal'
import { addParentFields, nextId, state, type Parent } from '../../state'
import { hasPassed, reviewTimeOf } from '../clock'
import { textOf } from '../fields'
import { timeOn } from '../ledger'
import { balanceOf, centsOf, changeBalance, changeBalanceAt, checkBalance, MoneyReason } from './money'
import { checkPayPassword } from './payPassword'

/*
 * Orders of courses and top-ups, and their payment. All functions are synchronous, so two requests can't spend the same money.
 */

export interface Payment<Item = unknown> {
  id: number
  type: PayOrderType
  title: string
  /** What the seller stores with the order, such as the course and the child. */
  item: Item
  method: PaymentMethod
  status: PayOrderStatus
  /** The price. */
  cents: number
  /** The part of the price that is paid from the balance. */
  walletCents: number
  createTime: string
  payTime?: string
  remark?: string
  /** When the refund that the parent has asked for is completed. */
  refundTime?: string
  /** A secret in the URLs by which WeChat and the cashier page report the payment, as they are not signed in. */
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

/** Implemented for each type of order. */
interface Seller<Request, Item> {
  /** Checks a request and returns what is bought and its price, or throws a refusal. Changes nothing. */
  offer(parent: Parent, request: Request): Offer<Item>
  /** Gives the parent what they have paid for. Called once for each order, and must not throw. Demo data passes an earlier `day`. */
  deliver(parent: Parent, payment: Payment<Item>, day?: string): void
  /** Called for a refund: takes back what was delivered, or throws a refusal. */
  takeBack(parent: Parent, payment: Payment<Item>): void
}

const sellers = new Map<PayOrderType, Seller<YeePayOrderRequest, unknown>>()

/** The payment provider numbers the orders differently from this server. */
const FIRST_ORDER_NUMBER = 5_000_000_000

/** The order's number at the payment provider. Requests for a refund, and the form of a trial lesson, contain it in place of the `id`. */
export const orderNumberOf = ({ id }: Payment) => FIRST_ORDER_NUMBER + id

const HOURS_TO_PAY = 24
const DAYS_TO_REFUND = 7
const MAX_REASON_LENGTH = 200

function addPayment<Item>(parent: Parent, order: Omit<Payment<Item>, 'id' | 'status' | 'createTime' | 'ticket'>, day?: string) {
  const ticket = randomBytes(16).toString('hex')
  const payment: Payment<Item> = { ...order, id: nextId(), status: PayOrderStatus.Unpaid, createTime: timeOn(day), ticket }
  parent.payments.push(payment)
  return payment
}

function completePayment(parent: Parent, payment: Payment, day?: string) {
  const reason = payment.method === PaymentMethod.Wallet ? MoneyReason.WalletPayment : MoneyReason.CombinedPayment
  if (payment.walletCents) changeBalance(parent, -payment.walletCents, reason, day)
  payment.status = PayOrderStatus.Paid
  payment.payTime = timeOn(day)
  sellers.get(payment.type)!.deliver(parent, payment, day)
}

/** The wallet gets back only what it has paid: the rest goes back through WeChat. */
function finishRefund(parent: Parent, payment: Payment, time: string) {
  if (payment.walletCents) changeBalanceAt(parent, payment.walletCents, MoneyReason.Refund, time)
  payment.status = PayOrderStatus.Refunded
}

/** Marks old unpaid orders as expired, and completes the refunds that are due. */
export function updatePayments(parent: Parent) {
  for (const payment of parent.payments) {
    const { status, createTime, refundTime } = payment
    if (status === PayOrderStatus.Unpaid && dayjs().diff(createTime, 'hour') >= HOURS_TO_PAY) payment.status = PayOrderStatus.Expired
    if (status === PayOrderStatus.Refunding && refundTime && hasPassed(refundTime)) finishRefund(parent, payment, refundTime)
  }
}

/** Newest first, with their current status. */
export function paymentsOf(parent: Parent) {
  updatePayments(parent)
  return parent.payments.toSorted((one, other) => other.createTime.localeCompare(one.createTime) || other.id - one.id)
}

/** Makes it possible to order and pay `type`. Returns functions for the orders of this type. */
export function registerSeller<Request extends YeePayOrderRequest, Item>(type: Request['type'], seller: Seller<Request, Item>) {
  sellers.set(type, seller)
  return {
    ordersOf: (parent: Parent) => paymentsOf(parent).filter((payment) => payment.type === type) as Payment<Item>[],

    /** Adds an order of an earlier day, for demo data. Only a paid order is delivered and changes the balance. */
    addPast(parent: Parent, day: string, past: Offer<Item> & Partial<Pick<Payment, 'walletCents' | 'status'>>) {
      const { status = PayOrderStatus.Paid, walletCents = 0, ...offer } = past
      const withWallet = walletCents < offer.cents ? PaymentMethod.Combined : PaymentMethod.Wallet
      const payment = addPayment(parent, { ...offer, type, walletCents, method: walletCents ? withWallet : PaymentMethod.Wechat }, day)
      if (status === PayOrderStatus.Paid) completePayment(parent, payment, day)
      else payment.status = status
      return payment
    },
  }
}

/** Returns the cents that are paid from the balance, after checking the pay password and the balance. */
function walletPartOf(parent: Parent, { payment, payPassword, points }: YeePayOrderRequest, cents: number) {
  if (payment === PaymentMethod.Wechat) return 0
  if (payment !== PaymentMethod.Wallet && payment !== PaymentMethod.Combined) throw new Refusal('不支持该支付方式')
  checkPayPassword(parent, payPassword)
  const part = payment === PaymentMethod.Wallet ? cents : centsOf(points)
  if (payment === PaymentMethod.Combined && part >= cents) throw new Refusal('组合支付金额异常，请重新选择支付方式')
  checkBalance(parent, part)
  return part
}

/** The part of the price that is paid through WeChat or the cashier page. */
export const centsDue = ({ cents, walletCents }: Payment) => cents - walletCents

/** Returns a key that two orders of the same thing share, whatever their payment method. */
const purchaseKeyOf = ({ type, item, cents }: Pick<Payment, 'type' | 'item' | 'cents'>) => JSON.stringify([type, item ?? cents])

/**
 * Creates an order. If the whole price is paid from the balance, the order is paid at once. Earlier unpaid orders of the same thing
 * expire, so that the parent can't pay twice.
 */
export function placeOrder(parent: Parent, request: YeePayOrderRequest) {
  const { type } = request
  const offer = sellers.get(type)?.offer(parent, request)
  if (!offer) throw new Refusal('不支持该订单类型')
  const walletCents = walletPartOf(parent, request, offer.cents)
  for (const earlier of parent.payments)
    if (earlier.status === PayOrderStatus.Unpaid && purchaseKeyOf(earlier) === purchaseKeyOf({ type, ...offer }))
      earlier.status = PayOrderStatus.Expired
  const payment = addPayment(parent, { ...offer, type, method: request.payment, walletCents })
  if (!centsDue(payment)) completePayment(parent, payment)
  return payment
}

export function orderWithTicket(ticket: string) {
  const hasTicket = (payment: Payment) => payment.ticket === ticket
  const parent = state.parents.find(({ payments }) => payments.some(hasTicket))
  return parent && { parent, payment: paymentsOf(parent).find(hasTicket)! }
}

/** Called, perhaps repeatedly, when WeChat or the cashier page has received the money. Returns whether the order is paid. */
export function confirmPayment(ticket: string) {
  const order = orderWithTicket(ticket)
  if (!order) return false
  const { parent, payment } = order
  if (payment.status === PayOrderStatus.Unpaid) {
    // The parent may have spent the balance since the order was placed.
    if (payment.walletCents <= balanceOf(parent)) completePayment(parent, payment)
    else Object.assign(payment, { status: PayOrderStatus.Failed, remark: '余额不足，未扣款' })
  }
  return payment.status === PayOrderStatus.Paid
}

/** Requests a refund. The course or top-up is taken back at once, so that it can't be used while the request is being reviewed. */
export function askForRefund(parent: Parent, { orderId, description, payPassword }: RefundRequest) {
  checkPayPassword(parent, payPassword)
  const reason = textOf(description)
  if (!reason) throw new Refusal('请填写退款原因')
  if (reason.length > MAX_REASON_LENGTH) throw new Refusal(`退款原因最多${MAX_REASON_LENGTH}字`)
  const payment = parent.payments.find((order) => orderNumberOf(order) === Number(orderId))
  if (!payment) throw new Refusal('订单不存在')
  if (payment.status !== PayOrderStatus.Paid) throw new Refusal('该订单当前不能退款')
  if (dayjs().diff(payment.createTime, 'day', true) > DAYS_TO_REFUND) throw new Refusal('已超过七天无理由退款，请联系客服处理')
  sellers.get(payment.type)!.takeBack(parent, payment)
  Object.assign(payment, { status: PayOrderStatus.Refunding, remark: reason, refundTime: reviewTimeOf(timeOn()) })
}
