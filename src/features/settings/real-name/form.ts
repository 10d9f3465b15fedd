/*
 * Maps the server's record to the flat form that the page edits, decides whether the form may be
 * sent, and builds the two kinds of request. `emptyForm` gives each field its start value and
 * thereby defines the type that the other functions take. The objection functions return a text
 * for the parent or undefined, so `??` can chain them and the first objection wins. Typed text is
 * trimmed, and the card number loses its spaces, when a request is built.
 */
import type { BankCardChangeRequest, LicenceType, RealNameApplication, RealNameApplyRequest } from '@/api/realName'
import { isValidPhone } from '@/shared/forms/phone'
import { digitsOnlyBankCard, formatBankCardDisplay, isValidBankCardNo } from './bankCard'
import { getLicenceNoErrorMessage, licenceTypeOf, validateLicenceNo } from './licence'

/* The fields of the real-name form: reading them from an application, checking them, and putting them into requests. */

export const DEFAULT_BANK_ACCOUNT_TYPE = 'DEBIT_CARD'

/**
 * Also assigned to the form to clear both sides at once, before the photo of a one-sided document
 * is uploaded.
 */
export const NO_PHOTOS = { positiveImage: '', backImage: '', ybPositiveImage: '', ybBackImage: '' }

/**
 * Only null and undefined become empty: 0 gives "0".
 */
export const textOf = (value: unknown) => String(value ?? '')

/** Returns the form's fields for a region. Both lists have the order province, city, district. Missing levels become empty. */
export const regionOf = ([province, city, district]: unknown[], names: unknown[]) => ({
  province: textOf(province) || null,
  city: textOf(city) || null,
  district: textOf(district) || null,
  provinceName: textOf(names[0]),
  cityName: textOf(names[1]),
  districtName: textOf(names[2]),
  regionText: names.join(''),
})

/**
 * A function, so that every caller gets a new object that it can change in place. The casts keep
 * `step` and `legalLicenceType` from widening to number and string in `RealNameForm`.
 */
export const emptyForm = () => ({
  step: 1 as 1 | 2,
  legalLicenceType: 'ID_CARD' as LicenceType,
  name: '',
  idCard: '',
  ...NO_PHOTOS,
  ...regionOf([], []),
  address: '',
  /** With spaces, as in "6217 0000". */
  bankCardNo: '',
  bankCode: '',
  cnapsCode: '',
  selectedBankName: '',
})

export type RealNameForm = ReturnType<typeof emptyForm>

/**
 * `regionOf` stores an empty code as null, so three remaining codes mean that the region is
 * complete.
 */
export const regionCodesOf = ({ province, city, district }: RealNameForm) => [province, city, district].filter((code) => code !== null)

/** Returns the form's fields for an application. The server has two names for several of them. */
export function formOf(record: RealNameApplication): Partial<RealNameForm> {
  const bankCode = textOf(record.bankCode)
  const cnapsCode = textOf(record.cnapsCode)
  // `||` also skips an empty first name of a field, while `district ?? area` uses `area` only if
  // `district` is null or undefined. Without a bank code and a CNAPS code, the last spread adds
  // nothing, so `Object.assign` keeps the bank name that the form already has.
  return {
    legalLicenceType: licenceTypeOf(record.legalLicenceType || record.licenceType),
    name: textOf(record.name),
    idCard: textOf(record.idCard),
    positiveImage: textOf(record.positiveImage),
    backImage: textOf(record.backImage),
    ybPositiveImage: textOf(record.ybpositiveImage || record.ybPositiveImage),
    ybBackImage: textOf(record.ybbackImage || record.ybBackImage),
    ...regionOf(
      [record.province, record.city, record.district ?? record.area],
      [record.provinceName, record.cityName, record.areaName || record.districtName],
    ),
    address: textOf(record.address),
    bankCardNo: formatBankCardDisplay(textOf(record.bankCardNo || record.bankCard)),
    bankCode,
    cnapsCode,
    ...((bankCode || cnapsCode) && { selectedBankName: record.bankName || record.openBank || bankCode || '已选银行' }),
  }
}

/** Checks the number of the document. An empty number is no error here: `isIdentityComplete` finds it. */
export function objectionToNumber({ legalLicenceType, idCard }: RealNameForm) {
  if (idCard && !validateLicenceNo(legalLicenceType, idCard)) return getLicenceNoErrorMessage(legalLicenceType, idCard)
}

/**
 * Spaces alone don't count as text. Unlike `objectionToNumber`, this also fails for an empty
 * document number, as no pattern matches it.
 */
export const isIdentityComplete = (form: RealNameForm, mobile: string) =>
  [form.name, form.address, form.positiveImage, form.backImage].every((text) => text.trim()) &&
  validateLicenceNo(form.legalLicenceType, form.idCard) &&
  isValidPhone(mobile) &&
  regionCodesOf(form).length === 3

function objectionToCard(bank: string, card: string) {
  if (!bank.trim()) return '请选择开户银行'
  if (!isValidBankCardNo(card)) return '请填写正确的银行卡号'
}

/**
 * The caller passes `identityComplete` because it also depends on the mobile number and on a
 * running upload. One of the two bank codes is enough here. The general message comes last, so
 * that a more precise one is shown first.
 */
export const objectionToApplication = (form: RealNameForm, identityComplete: boolean) =>
  objectionToNumber(form) ??
  objectionToCard(form.bankCode + form.cnapsCode, form.bankCardNo) ??
  (identityComplete ? undefined : '请完善表单信息')

/** Returns the fields that identify a payout card. If neither has changed, it is the same card. */
export const cardOf = (form: RealNameForm) => ({ bankCardNo: digitsOnlyBankCard(form.bankCardNo), bankCode: form.bankCode.trim() })

/**
 * Needs `bankCode` itself, as `cardChangeOf` sends no `cnapsCode`.
 */
export function objectionToCardChange(form: RealNameForm, hasChanged: boolean) {
  if (!hasChanged) return '请先修改银行卡信息'
  return objectionToCard(form.bankCode, form.bankCardNo) ?? (form.name.trim() && form.idCard.trim() ? undefined : '请完善银行卡信息')
}

/**
 * Levels of the region that are null are sent as empty text. The card number goes out as digits:
 * "6217 0000" becomes "62170000".
 */
export const applyRequestOf = (form: RealNameForm, mobile: string): RealNameApplyRequest => ({
  name: form.name.trim(),
  idCard: form.idCard.trim(),
  positiveImage: form.positiveImage,
  backImage: form.backImage,
  legalLicenceType: form.legalLicenceType,
  mobile,
  province: textOf(form.province),
  city: textOf(form.city),
  district: textOf(form.district),
  address: form.address.trim(),
  bankAccountType: DEFAULT_BANK_ACCOUNT_TYPE,
  ...cardOf(form),
  cnapsCode: form.cnapsCode.trim(),
  ybPositiveImage: form.ybPositiveImage,
  ybBackImage: form.ybBackImage,
})

export const cardChangeOf = (form: RealNameForm): BankCardChangeRequest => ({
  bankAccountName: form.name.trim(),
  bankAccountType: DEFAULT_BANK_ACCOUNT_TYPE,
  licenceType: form.legalLicenceType,
  licenceNo: form.idCard.trim(),
  ...cardOf(form),
})
