import { computed, reactive, shallowRef, watch } from 'vue'
import { PaymentMethod, type PaymentId, type YeePayOrderRequest } from '@/api/payments'
import { bindOpenId } from '@/api/yeePay'
import { session } from '@/http/session'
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

/** The purchase, from a tap on "立即购买" to the page after the payment. */
export function usePurchase(product: Product, basket: Basket, referrer: Referrer) {
  const page = usePage()
  const user = useUserStore()
  const isForChosenSpec = (sent: YeePayOrderRequest) => 'courseGoodsItemId' in sent && sent.courseGoodsItemId === basket.spec?.id
  function isUnchanged(sent: YeePayOrderRequest) {
    const { student, spec, count } = basket
    return (
      !!student && !!spec && hasSameValues(sent, orderRequestFor({ student, spec, count }, { payment: method.value, points: sent.points }))
    )
  }
  const pay = usePayment({
    needsOrderId: true,
    // If an earlier payment for this variant turns out to have succeeded, opens the order list, so that the parent doesn't pay again.
    onEarlierSuccess: (_, sent) => showPayPanel.value && isForChosenSpec(sent) && openNextPage(ORDER_LIST_PATH),
    isUnchanged,
    recordsPath: ORDER_LIST_PATH,
  })
  const showPayPanel = shallowRef(false)
  const showPayPwdDialog = shallowRef(false)

  /* The payment method. */

  const method = shallowRef(PaymentMethod.Wallet)
  const balance = computed(() => walletBalanceOf(user.userInfo))
  const amounts = () => [balance.value, basket.unitPrice, basket.total] as const
  const options = computed(() => paymentOptionsFor(...amounts()))

  function syncPaymentMethod() {
    // After an expired login, the balance is unknown, not 0.
    if (!user.userInfo.id) return
    if (!options.value.some(({ value, disabled }) => value === method.value && !disabled))
      method.value = resolveDefaultPaymentMethod(...amounts())
  }

  function selectPaymentMethod({ value, disabled }: PaymentOption) {
    if (disabled) toast('余额不足，请选择其他支付方式')
    else method.value = value
  }

  /**
   * Returns whether the balance still covers the confirmed order: it may have been spent in another window. If it doesn't, shows a message
   * and chooses another method. After an expired login, the balance is unknown, and the parent has been told why.
   */
  function validatePaymentMethod() {
    if (!confirmedOrder || !session.token()) return false
    const { payment, points = 0 } = confirmedOrder.paymentFields
    if (payment === PaymentMethod.Wallet && !canUseWalletPay(balance.value, confirmedOrder.total))
      toast('余额不足，请使用微信支付或组合支付')
    else if (payment === PaymentMethod.Combined && !(points && points <= balance.value)) toast('组合支付金额异常，请重新选择支付方式')
    else return true
    showPayPwdDialog.value = false
    syncPaymentMethod()
    return false
  }

  /* The price. It may change at any time, so the course is reloaded before the panel opens, and again before the payment. */

  /** The prices when the parent last tapped "立即购买" or the pay button. */
  let seenPrices = ''

  /** Returns whether the prices are still those that the parent has seen. If not, shows a message. */
  function checkPrices() {
    if (basket.priceSummary === seenPrices) return true
    showPayPwdDialog.value = false
    // After an expired login, the price is that of a guest.
    if (product.goods && session.token()) toast('价格已更新，请确认后再支付')
    return false
  }

  /* The steps of the purchase. */

  /** Returns the order as the panel shows it now. */
  function currentOrder() {
    const { student, spec, count, total } = basket
    const points = calcComboPayAmount(...amounts())?.balancePay
    const paymentFields = { payment: method.value, points, inviterPhone: referrer.orderPhone }
    return student && spec && { choice: { student, spec, count }, total, paymentFields }
  }

  /** The order at the last tap on the pay button. Late answers or another window may change the panel before the payment is sent. */
  let confirmedOrder: ReturnType<typeof currentOrder>

  const openPayPanel = useSubmitOnce(async () => {
    if (!(await product.ensureSignedIn('请登录后再进行购买'))) return
    method.value = resolveDefaultPaymentMethod(...amounts())
    seenPrices = basket.priceSummary
    const openedAt = Date.now()
    // If the course can't be reloaded, the panel opens nevertheless: the price is checked again before the payment.
    await Promise.all([product.refresh().catch(() => {}), user.refreshUserInfo().then(referrer.prepareInviterForPay)])
    if (!session.token()) return
    pay.assertNoSuccessSince(openedAt)
    checkPrices()
    showPayPanel.value = !!product.goods
    void basket.loadSelectedStudent()
  })

  let tappedAt = 0
  const handlePaySubmit = useSubmitOnce(async () => {
    if (submitOrder.busy || !(await product.ensureSignedIn('请登录后再进行购买'))) return
    tappedAt = Date.now()
    seenPrices = basket.priceSummary
    const objection = objectionTo(basket, referrer.phoneToCheck)
    if (objection) return toast(objection)
    confirmedOrder = currentOrder()
    const isWechat = confirmedOrder?.paymentFields.payment === PaymentMethod.Wechat
    // Find out about earlier payments before the parent types a password. For WeChat, which needs none, `pay` does this.
    if (!isWechat) await pay.resolveEarlier()
    if (!validatePaymentMethod()) return
    if (user.userInfo.isOpenId === 0) await bindOpenId(await getWechatCode())
    if (!page.alive) return
    if (isWechat) return submitOrder()
    await Promise.all([product.refresh(), user.refreshUserInfo()])
    if (!checkPrices() || !validatePaymentMethod()) return
    if (hasPayPassword(user.userInfo)) showPayPwdDialog.value = true
    else if (page.onTop.value) await promptSetPayPassword(page)
  })

  /** True from the tap on the pay button until the password dialog closes. The payment method must not change meanwhile. */
  const isConfirming = computed(() => handlePaySubmit.busy || showPayPwdDialog.value)
  watch([options, showPayPanel, isConfirming], () => showPayPanel.value && !isConfirming.value && syncPaymentMethod())

  const submitOrder = useSubmitOnce(async (payPassword?: string) => {
    if (!confirmedOrder || !validatePaymentMethod()) return
    const { choice, total, paymentFields } = confirmedOrder
    const request = orderRequestFor(choice, { ...paymentFields, payPassword })
    await product.refresh()
    if (!page.alive || !checkPrices()) return
    const order = await pay(request, total, tappedAt)
    if (!order) return
    void user.refreshUserInfo()
    if (order.paid && order.orderId === null) toast('订单号获取失败')
    await openNextPage(order.paid && order.orderId !== null ? storePaidOrder(order.orderId, choice) : ORDER_LIST_PATH, order.paid)
  })

  /** Opens the next page, and only then closes the dialogs: if the course were visible again meanwhile, the parent might buy it twice. */
  async function openNextPage(url: string, paid = false) {
    const wasVisible = page.onTop.value
    const opened = await page.replace(url)
    showPayPwdDialog.value = showPayPanel.value = false
    if (opened || !page.alive) return
    if (!wasVisible) page.onShow(() => page.replace(url))
    else if (paid) await modal({ title: '支付成功', content: '可在“我的订单”中查看', cancelText: false })
  }

  /** Stores the id of the paid order, and returns the address of the next page. */
  function storePaidOrder(orderId: PaymentId, choice: Choice) {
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
    /** From the tap on the pay button until the password dialog opens, and while the order is being paid. */
    isBusy: computed(() => handlePaySubmit.busy || submitOrder.busy),
    openPayPanel,
    closePayPanel() {
      showPayPanel.value = false
      // Stops the payment if it has not begun yet. Otherwise, it goes on.
      confirmedOrder = undefined
    },
    closePayPwdDialog: () => (showPayPwdDialog.value = false),
    selectPaymentMethod,
    handlePaySubmit,
    submitOrder,
  })
}
