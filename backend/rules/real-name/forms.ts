/*
 * Validates what a parent enters for a real name or a bank card and builds the fields to store.
 * The first failed check throws a refusal with a text for the user, so a returned object is
 * complete. Names of banks and regions are taken from the content lists by code, not from the
 * form.
 */
import type { BankCardChangeRequest, LicenceType, RealNameApplyRequest } from '@/api/realName'
import { banks } from '../../content/banks'
import { regions } from '../../content/regions'
import { Refusal } from '../../refusal'
import { textOf } from '../fields'

/* Checks of the two forms, for a real name and for another bank card. They return the fields to store, or refuse the form. */

const LICENCE_NUMBERS: Record<LicenceType, RegExp> = {
  ID_CARD: /^\d{17}[\dX]$/,
  HM_VISITORPASS: /^[A-Z\d]{9,20}$/,
  PASSPORT: /^[A-Z\d]{5,17}$/,
}

function required(value: unknown, refusalText: string) {
  if (!textOf(value)) throw new Refusal(refusalText)
  return textOf(value)
}

/**
 * Serves both the first application and a later change of card. The number must be 16 to 19 digits
 * without spaces between them.
 */
export function cardOf(form: Pick<BankCardChangeRequest, 'bankCardNo' | 'bankCode'>) {
  const bankCardNo = textOf(form.bankCardNo)
  const bank = banks.find(({ bankCode }) => bankCode === form.bankCode)
  if (!bank) throw new Refusal('请选择开户银行')
  if (!/^\d{16,19}$/.test(bankCardNo)) throw new Refusal('请填写正确的银行卡号')
  return { bankCardNo, bankCode: bank.bankCode, bankName: bank.bankName, cnapsCode: bank.bankNo }
}

/**
 * Each level is searched only among the children of the one above, so a district that belongs to
 * another city is refused even if its code exists.
 */
function regionOf(form: RealNameApplyRequest) {
  const province = regions.find(({ regionCode }) => regionCode === form.province)
  const city = province?.childList?.find(({ regionCode }) => regionCode === form.city)
  const district = city?.childList?.find(({ regionCode }) => regionCode === form.district)
  if (!province || !city || !district) throw new Refusal('请选择省市区')
  return {
    ...{ province: province.regionCode, city: city.regionCode, district: district.regionCode },
    ...{ provinceName: province.regionName, cityName: city.regionName, areaName: district.regionName },
  }
}

export function identityOf(form: RealNameApplyRequest) {
  const { legalLicenceType } = form
  const idCard = textOf(form.idCard)
  // The type comes from a request and may be anything. Checking for an own key first keeps an
  // unknown type, or an inherited name such as "toString", from reaching `test` and failing with a
  // TypeError instead of a refusal.
  if (!Object.hasOwn(LICENCE_NUMBERS, legalLicenceType) || !LICENCE_NUMBERS[legalLicenceType].test(idCard)) {
    throw new Refusal('请输入正确的证件号码')
  }
  // The two `yb` images are optional and stored as they come through `textOf`; the other images,
  // the name and the address must not be empty.
  return {
    name: required(form.name, '请输入您的姓名'),
    legalLicenceType,
    idCard,
    positiveImage: required(form.positiveImage, '请上传证件照片'),
    backImage: required(form.backImage, '请上传证件照片'),
    ybPositiveImage: textOf(form.ybPositiveImage),
    ybBackImage: textOf(form.ybBackImage),
    ...regionOf(form),
    address: required(form.address, '请填写详细地址'),
  }
}

/**
 * Derived from the functions, so a field added to their result also becomes part of the stored
 * review.
 */
export type Card = ReturnType<typeof cardOf>
export type Identity = ReturnType<typeof identityOf>
