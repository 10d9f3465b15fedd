import { computed, reactive, shallowRef, watch } from 'vue'
import { PaymentMethod, type PaymentId, type YeePayOrderRequest } from '@/api/payments'
import { bindOpenId } from '@/api/yeePay'
import { usePage } from '@/phone/pages'
import { modal, toast } from '@/phone/screen'
import { authoriseWechat } from '@/phone/wechat'
import { saveCoursePayOrderId, setPendingExperienceOrderSubmit } from '@/shared/account/pendingExperienceOrder'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'
import { walletBalanceOf } from '@/shared/payment/money'
import { hasSameValues } from '@/shared/errands/useCheckedSend'
import { hasPayPassword, promptSetPayPassword } from '@/shared/payment/prompts'
import { usePayment } from '@/shared/payment/usePayment'
import { useUserStore } from '@/store/user'
import { ORDER_LIST_PATH } from '../ways'
import { calcComboPayAmount, canUseWalletPay, resolveDefaultPaymentMethod } from './paymentMethods'
import { objectionTo, orderRequestFor, pageAfterPayment, paymentOptionsFor, type Choice, type PaymentOption } from './purchase'
import type { Basket } from './useBasket'
import type { Product } from './useProduct'
import type { Referrer } from './useReferrer'

async function getWechatCode() {
  const { code } = await authoriseWechat()
  if (!code) throw new Error('获取微信 code 失败')
  return code
}

export type Purchase = ReturnType<typeof usePurchase>

/** The way from "立即购买" to the page after the payment. */
export function usePurchase(product: Product, basket: Basket, referrer: Referrer) {
  const page = usePage()
  const user = useUserStore()
  const isChosen = (sent: YeePayOrderRequest) => 'courseGoodsItemId' in sent && sent.courseGoodsItemId === basket.spec?.id
  function isUnchanged(sent: YeePayOrderRequest) {
    const { student, spec, count } = basket
    return (
      !!student && !!spec && hasSameValues(sent, orderRequestFor({ student, spec, count }, { payment: method.value, points: sent.points }))
    )
  }
  // Who finds out that they have paid for this course already need not buy it again.
  const pay = usePayment({
    needsOrderId: true,
    onEarlierSuccess: (_, sent) => showPayPanel.value && isChosen(sent) && goOn(ORDER_LIST_PATH),
    isUnchanged,
  })
  const showPayPanel = shallowRef(false)
  const showPayPwdDialog = shallowRef(false)

  /* How to pay. */

  const method = shallowRef(PaymentMethod.Wallet)
  const balance = computed(() => walletBalanceOf(user.userInfo))
  const figures = () => [balance.value, basket.unitPrice, basket.total] as const
  const options = computed(() => paymentOptionsFor(...figures()))

  function syncPaymentMethod() {
    // The balance of a login that has just ended is unknown, not nought.
    if (!user.userInfo.id) return
    if (!options.value.some(({ value, disabled }) => value === method.value && !disabled))
      method.value = resolveDefaultPaymentMethod(...figures())
  }

  function selectPaymentMethod({ value, disabled }: PaymentOption) {
    if (disabled) toast('余额不足，请选择其他支付方式')
    else method.value = value
  }

  /** The balance may have been spent elsewhere since the tap on the price. */
  function validatePaymentMethod() {
    if (!agreed) return false
    const { payment, points = 0 } = agreed.paying
    if (payment === PaymentMethod.Wallet && !canUseWalletPay(balance.value, agreed.total)) toast('余额不足，请使用微信支付或组合支付')
    else if (payment === PaymentMethod.Combined && !(points && points <= balance.value)) toast('组合支付金额异常，请重新选择支付方式')
    else return true
    showPayPwdDialog.value = false
    syncPaymentMethod()
    return false
  }

  /* At which price. It may rise at any time: the course is asked for anew before the panel opens, and again before money is sent. */

  let seenPrices = ''

  function isPricedAsSeen() {
    if (basket.prices === seenPrices) return true
    showPayPwdDialog.value = false
    if (product.goods) toast('价格已更新，请确认后再支付')
    return false
  }

  /* The steps. */

  /** What is on the screen, just as it would be ordered. */
  function shownOrder() {
    const { student, spec, count, total } = basket
    const points = calcComboPayAmount(...figures())?.balancePay
    const paying = { payment: method.value, points, inviterPhone: referrer.orderPhone }
    return student && spec && { choice: { student, spec, count }, total, paying }
  }

  /** What was on it at the tap on the price. Late answers, and another window, may change the screen before the payment leaves. */
  let agreed: ReturnType<typeof shownOrder>

  const openPayPanel = useSubmitOnce(async () => {
    if (!(await product.isSignedIn('请登录后再进行购买'))) return
    method.value = resolveDefaultPaymentMethod(...figures())
    seenPrices = basket.prices
    const openedAt = Date.now()
    await Promise.all([product.refresh(), user.refreshUserInfo().then(referrer.prepareInviterForPay)])
    pay.assertNoSuccessSince(openedAt)
    isPricedAsSeen()
    showPayPanel.value = !!product.goods
    void basket.loadSelectedStudent()
  })

  let tappedAt = 0
  const handlePaySubmit = useSubmitOnce(async () => {
    if (submitOrder.busy) return
    tappedAt = Date.now()
    seenPrices = basket.prices
    const objection = objectionTo(basket, referrer.ownEntry)
    if (objection) return toast(objection)
    agreed = shownOrder()
    const byWechat = agreed?.paying.payment === PaymentMethod.Wechat
    // Before a password is asked for. By WeChat, the payment itself looks for earlier ones.
    if (!byWechat) await pay.resolveEarlier()
    if (!validatePaymentMethod()) return
    if (user.userInfo.isOpenId === 0) await bindOpenId(await getWechatCode())
    if (!page.alive) return
    if (byWechat) return submitOrder()
    await Promise.all([product.refresh(), user.refreshUserInfo()])
    if (!isPricedAsSeen() || !validatePaymentMethod()) return
    if (hasPayPassword(user.userInfo)) showPayPwdDialog.value = true
    else if (page.onTop.value) await promptSetPayPassword(page)
  })

  /** From the tap on the price until the password: what the parent has agreed to must not change behind the dialog. */
  const isAgreed = computed(() => handlePaySubmit.busy || showPayPwdDialog.value)
  watch([options, showPayPanel, isAgreed], () => showPayPanel.value && !isAgreed.value && syncPaymentMethod())

  const submitOrder = useSubmitOnce(async (payPassword?: string) => {
    if (!agreed || !validatePaymentMethod()) return
    const { choice, total, paying } = agreed
    const request = orderRequestFor(choice, { ...paying, payPassword })
    await product.refresh()
    if (!page.alive || !isPricedAsSeen()) return
    const order = await pay(request, total, tappedAt)
    if (!order) return
    void user.refreshUserInfo()
    if (order.paid && order.orderId === null) toast('订单号获取失败')
    await goOn(order.paid && order.orderId !== null ? rememberPaid(order.orderId, choice) : ORDER_LIST_PATH, order.paid)
  })

  /** The dialogs stay until the next page is there: a course that stands as before would be bought again. */
  async function goOn(next: string, paid = false) {
    const isSeen = page.onTop.value
    const opened = await page.replace(next)
    showPayPwdDialog.value = showPayPanel.value = false
    if (opened || !page.alive) return
    if (!isSeen) page.onShow(() => page.replace(next))
    else if (paid) await modal({ title: '支付成功', content: '可在“我的订单”中查看', cancelText: false })
  }

  /** Gives the page that follows. */
  function rememberPaid(orderId: PaymentId, choice: Choice) {
    saveCoursePayOrderId(orderId)
    if (basket.isTrial) setPendingExperienceOrderSubmit(orderId)
    return pageAfterPayment(orderId, choice, basket.isTrial)
  }

  return reactive({
    showPayPanel,
    showPayPwdDialog,
    method,
    options,
    isPaying: computed(() => submitOrder.busy),
    openPayPanel,
    closePayPanel: () => (showPayPanel.value = false),
    closePayPwdDialog: () => (showPayPwdDialog.value = false),
    selectPaymentMethod,
    handlePaySubmit,
    submitOrder,
  })
}
