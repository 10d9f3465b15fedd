import { computed, reactive, shallowRef } from 'vue'
import { applyRealName, getApplyRealName, modifyYeePayInfo, type BankCardChangeRequest } from '@/api/realName'
import { isRejection } from '@/http/messages'
import { usePage } from '@/phone/pages'
import { modal, toast } from '@/phone/screen'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'
import { hasSameValues, useCheckedSend } from '@/shared/errands/useCheckedSend'
import { useUserStore } from '@/store/user'
import { maskBankCard } from './bankCard'
import { readDraft, removeDraft, tryConsumeSelectedBank, writeDraft } from './draft'
import {
  applyRequestOf,
  cardChangeOf,
  cardOf,
  emptyForm,
  formOf,
  isIdentityComplete,
  objectionToApplication,
  objectionToCardChange,
  objectionToNumber,
} from './form'
import { reviewOf, verdictOf } from './review'
import { usePhotos } from './usePhotos'
import { useRegion } from './useRegion'

/** Returns the application, or null if there is none: some servers then refuse the request. Rejects if there is no answer. */
async function findApplication() {
  try {
    return await getApplyRealName()
  } catch (failure) {
    if (isRejection(failure)) return null
    throw failure
  }
}

const VERDICT_TEXTS = { approved: '已通过', rejected: '已拒绝', pending: '待审核', none: '待审核' }

/**
 * The real-name form. The parent enters their identity and a payout card, and applies for a review. After the approval, they can change the
 * card.
 */
export function useRealName() {
  const page = usePage()
  const user = useUserStore()
  const ownerId = user.userInfo.id

  const form = reactive(emptyForm())
  const review = reactive(reviewOf())
  const region = useRegion(form)
  const photos = usePhotos(form, saveDraft)
  const pageLoading = shallowRef(true)
  /** Whether there was no answer about the application. The form stays hidden then, as the parent may have applied already. */
  const loadFailed = shallowRef(false)
  const isReApplying = shallowRef(false)
  /** The payout card on the server, to find out whether the parent has changed it. */
  const bankSnapshot = shallowRef(cardOf(form))

  const mobile = computed(() => (user.userInfo.phone ?? '').trim())
  const isApproved = computed(() => review.application === 'approved')
  const isIdentityLocked = computed(() => isApproved.value || review.application === 'pending')
  const showsRejection = computed(() => review.application === 'rejected' && !isReApplying.value)
  const canEditBankFields = computed(() => (isApproved.value ? review.cardChange : review.application) !== 'pending')
  const canStep1Next = computed(() => isIdentityComplete(form, mobile.value) && !photos.uploading)
  const applicationObjection = computed(() => objectionToApplication(form, canStep1Next.value))
  const bankInfoChanged = computed(() => {
    const { bankCardNo, bankCode } = cardOf(form)
    return bankCardNo !== bankSnapshot.value.bankCardNo || bankCode !== bankSnapshot.value.bankCode
  })
  const cardObjection = computed(() => objectionToCardChange(form, bankInfoChanged.value))

  /* Loading and the draft. */

  /** Loads the application into the form. Returns whether this has succeeded. If not, nothing changes. */
  async function loadApplyStatus(load = getApplyRealName) {
    const record = await load().catch(() => 'failed' as const)
    if (record === 'failed') return false
    Object.assign(review, reviewOf(record || null))
    if (record) Object.assign(form, formOf(record))
    bankSnapshot.value = cardOf(form)
    region.fillInNames()
    return true
  }

  async function initPage() {
    loadFailed.value = false
    const [isLoaded] = await Promise.all([loadApplyStatus(findApplication), region.ensureSysRegion()])
    loadFailed.value = !isLoaded
    if (!page.alive || !isLoaded) return
    region.fillInNames()
    if (review.application === 'none') Object.assign(form, readDraft(region.isLoaded))
    Object.assign(form, tryConsumeSelectedBank(), { step: 1 })
    pageLoading.value = false
  }

  /**
   * Called when the page shows again. If the parent comes from the bank page, puts the selected bank into the form. The other fields are
   * still in the form, so the stored draft isn't needed.
   */
  function resumeForm() {
    void region.ensureSysRegion()
    Object.assign(form, tryConsumeSelectedBank())
  }

  function saveDraft() {
    // The form is still empty, and would replace the old draft.
    if (pageLoading.value) return
    // The server already has the application, or the parent has signed out.
    if (isIdentityLocked.value || user.userInfo.id !== ownerId) return
    writeDraft(form, mobile.value, region.defaultIndexs)
  }

  void initPage()
  page.onShow(() => {
    if (photos.isPickerOpen) photos.isPickerOpen = false
    else if (!pageLoading.value) resumeForm()
  })
  page.onHide(saveDraft)
  page.onUnload(saveDraft)

  /* Actions of the parent. */

  function switchStep(step: 1 | 2) {
    if (step === 2 && showsRejection.value) return toast('请先点击重新认证')
    form.step = step
    page.scrollTo(0)
    saveDraft()
  }

  function goNextStep() {
    if (showsRejection.value) isReApplying.value = true
    else if (canStep1Next.value) switchStep(2)
    else toast(objectionToNumber(form) ?? '请完善实名信息')
  }

  const apply = useCheckedSend(
    applyRealName,
    async () => ['pending', 'approved'].includes(verdictOf((await getApplyRealName())?.status)),
    '提交失败，请稍后重试',
  )

  const submitApplication = useSubmitOnce(async () => {
    if (applicationObjection.value) return toast(applicationObjection.value)
    await apply(applyRequestOf(form, mobile.value))
    const record = await getApplyRealName().catch(() => null)
    review.application = verdictOf(record?.status ?? 0)
    bankSnapshot.value = cardOf(form)
    isReApplying.value = false
    form.step = 1
    removeDraft()
    toast(`实名认证已提交（${VERDICT_TEXTS[review.application]}）`)
  })

  async function hasCard({ bankCardNo, bankCode }: BankCardChangeRequest) {
    const record = await getApplyRealName()
    return verdictOf(record?.updateInfoStatus) === 'pending' || hasSameValues(record ?? {}, { bankCardNo, bankCode })
  }
  const changeCard = useCheckedSend(modifyYeePayInfo, hasCard, '更新失败，请稍后重试')

  const sendCardChange = useSubmitOnce(async () => {
    await changeCard(cardChangeOf(form))
    // If the application could not be loaded again, `review.cardChange` is the verdict on an earlier change.
    const verdict = (await loadApplyStatus()) ? review.cardChange : 'none'
    bankSnapshot.value = cardOf(form)
    if (verdict === 'approved') toast('银行卡已更新', { icon: 'success' })
    else toast(verdict === 'pending' ? '已提交，请等待审核' : '已提交')
  })

  const submitBankUpdate = useSubmitOnce(async () => {
    if (cardObjection.value) return toast(cardObjection.value)
    const answer = await modal({
      title: '确认更新银行卡',
      content: `开户名：${form.name.trim()}\n银行卡号：${maskBankCard(form.bankCardNo)}\n开户银行：${form.selectedBankName || form.bankCode}`,
      confirmText: '确认更新',
      cancelText: '再想想',
    })
    if (answer === 'confirm') await sendCardChange()
  })

  const submitting = computed(() => submitApplication.busy || sendCardChange.busy)

  /** The main button. If it is dimmed, a tap shows a toast with what is missing. Without `press`, a tap does nothing. */
  const button = computed((): { text: string; dimmed?: boolean; soft?: boolean; press?: () => unknown } => {
    if (submitting.value) return { text: '提交中...', dimmed: true }
    if (review.application === 'pending') return { text: '审核中，请耐心等待', dimmed: true }
    if (form.step === 1) {
      if (isApproved.value) return { text: '去更新银行卡', soft: true, press: () => switchStep(2) }
      if (showsRejection.value) return { text: '重新认证', press: goNextStep }
      return { text: '下一步', dimmed: !canStep1Next.value, press: goNextStep }
    }
    if (!isApproved.value) return { text: '提交认证', dimmed: !!applicationObjection.value, press: submitApplication }
    if (review.cardChange === 'pending') return { text: '银行卡变更审核中', dimmed: true }
    return { text: review.cardChange === 'rejected' ? '重新提交' : '保存银行卡', dimmed: !!cardObjection.value, press: submitBankUpdate }
  })

  return reactive({
    ...{ form, review, region, photos, mobile, button },
    ...{ pageLoading, loadFailed, isApproved, isIdentityLocked, showsRejection, canEditBankFields, bankInfoChanged },
    initPage,
    switchStep,
  })
}

export type RealName = ReturnType<typeof useRealName>
