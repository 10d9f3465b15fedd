import { readStoredRecord, removeStored } from '@/phone/storage'
import { storeForParent } from '@/store/parentData'
import { formatBankCardDisplay } from './bankCard'
import { DEFAULT_BANK_ACCOUNT_TYPE, regionOf, textOf, type RealNameForm } from './form'
import { licenceTypeOf } from './licence'

/* What the real-name form stores on the phone: its draft, and the bank that was selected on the bank page. Signing out removes both. */

const REALNAME_DRAFT_KEY = 'realname_auth_form_draft_v2'
const SELECTED_BANK_KEY = 'realname_selected_bank'

export const removeDraft = () => removeStored(REALNAME_DRAFT_KEY)

export const writeDraft = (form: RealNameForm, mobile: string, defaultIndexs: number[]) =>
  storeForParent(REALNAME_DRAFT_KEY, JSON.stringify({ ...form, mobile, bankAccountType: DEFAULT_BANK_ACCOUNT_TYPE, defaultIndexs }))

const TEXT_FIELDS = ['name', 'idCard', 'positiveImage', 'backImage', 'address', 'bankCode', 'cnapsCode', 'selectedBankName'] as const

/**
 * Returns the valid fields of the draft. The region is left out if it is incomplete, or if the list of regions could not be loaded
 * (`hasRegions`).
 */
export function readDraft(hasRegions: boolean) {
  const draft = readStoredRecord(REALNAME_DRAFT_KEY) ?? {}
  const form: Partial<RealNameForm> = {}
  if (draft.step === 1 || draft.step === 2) form.step = draft.step
  for (const field of TEXT_FIELDS) if (typeof draft[field] === 'string') form[field] = draft[field]
  if (typeof draft.legalLicenceType === 'string') form.legalLicenceType = licenceTypeOf(draft.legalLicenceType)
  if (typeof draft.bankCardNo === 'string') form.bankCardNo = formatBankCardDisplay(draft.bankCardNo)

  const front = draft.ybpositiveImage || draft.ybPositiveImage
  const back = draft.ybbackImage || draft.ybBackImage
  if (front) form.ybPositiveImage = textOf(front)
  if (back) form.ybBackImage = textOf(back)

  const codes = [draft.province, draft.city, draft.district]
  if (!hasRegions || !codes.every(textOf)) return form
  const region = regionOf(codes, [draft.provinceName, draft.cityName, draft.districtName])
  return { ...form, ...region, regionText: textOf(draft.regionText) || region.regionText }
}

export const storeSelectedBank = (bank: { bankName: string; bankCode: string; cnapsCode: string }) =>
  storeForParent(SELECTED_BANK_KEY, { ...bank, logo: '' })

/** Returns the selected bank as fields of the form, and removes it from the storage. */
export function tryConsumeSelectedBank(): Partial<RealNameForm> {
  const bank = readStoredRecord(SELECTED_BANK_KEY)
  removeStored(SELECTED_BANK_KEY)
  return bank ? { selectedBankName: textOf(bank.bankName), bankCode: textOf(bank.bankCode), cnapsCode: textOf(bank.cnapsCode) } : {}
}
