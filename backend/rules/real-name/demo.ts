/*
 * Supplies a complete sample application and sends it through the same checks and review as a real
 * one.
 */
import type { RealNameApplyRequest } from '@/api/realName'
import { SPECIMEN_BACK, SPECIMEN_FRONT } from '../../media/pictures/settings'
import type { Parent } from '../../state'
import { finishReview, REVIEW_MS, submitApplication } from './applications'

export const demoApplication = (mobile: string): RealNameApplyRequest => ({
  name: '林晓',
  legalLicenceType: 'ID_CARD',
  idCard: '330106199001010020',
  positiveImage: SPECIMEN_FRONT,
  backImage: SPECIMEN_BACK,
  ybPositiveImage: '',
  ybBackImage: '',
  mobile,
  ...{ province: '330000', city: '330100', district: '330106' },
  address: '文三路 100 号',
  bankAccountType: 'DEBIT_CARD',
  bankCardNo: '6222020000001237',
  bankCode: 'ICBC',
  cnapsCode: '',
})

/** Gives the parent an approved real name and a bank card for withdrawals. */
export function demoRealName(parent: Parent) {
  // Dated back by the full review time, so the review is due at once; otherwise `finishReview`
  // would leave it pending. The sample card doesn't end with the refused digits, so it is
  // approved.
  submitApplication(parent, demoApplication(parent.phone), Date.now() - REVIEW_MS)
  finishReview(parent)
}
