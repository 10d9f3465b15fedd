import { httpGet, httpPost } from '@/http/http'
import type { Paged, PageQuery } from './records'
import { withTextCodes } from './regionCodes'

/* Who a parent is, and the card to which money is paid out. */

export type LicenceType = 'ID_CARD' | 'HM_VISITORPASS' | 'PASSPORT'

interface PayoutCard {
  bankAccountType: 'DEBIT_CARD'
  /** Digits only. */
  bankCardNo: string
  bankCode: string
}

export interface RealNameApplyRequest extends PayoutCard {
  name: string
  idCard: string
  legalLicenceType: LicenceType
  /** Photos of the document's front and back. */
  positiveImage: string
  backImage: string
  /** The payment provider's copies of these photos. */
  ybPositiveImage: string
  ybBackImage: string
  mobile: string
  /** Region codes. */
  province: string
  city: string
  district: string
  address: string
  cnapsCode: string
}

export interface RealNameApplication extends Partial<RealNameApplyRequest> {
  /** 0 under review, 1 approved, 2 refused; `remark` tells why. */
  status: number
  remark?: string
  /** Status and remark for the latest change of the bank card, if there was one. */
  updateInfoStatus?: number | string | null
  updateInfoRemark?: string
  provinceName?: string
  cityName?: string
  areaName?: string
  bankName?: string
  /** Other spellings of the fields above, which some records have. */
  ybpositiveImage?: string
  ybbackImage?: string
  licenceType?: string
  area?: string
  districtName?: string
  bankCard?: string
  openBank?: string
}

export interface BankCardChangeRequest extends PayoutCard {
  bankAccountName: string
  licenceType: LicenceType
  licenceNo: string
}

export interface Bank {
  bankName: string
  shortName?: string
  bankCode: string
  /** The bank's clearing number. */
  bankNo: string
}

export const applyRealName = (data: RealNameApplyRequest) => httpPost<unknown>('/parent/applyRealName', data)

/** Returns null if the parent hasn't applied yet. */
export const getApplyRealName = () => httpPost<RealNameApplication | null>('/parent/getApplyRealName').then(withTextCodes)

export const getBankInfo = (params: { bankName?: string } & Partial<PageQuery> = {}) =>
  httpGet<Paged<Bank> | Bank[]>('/parent/getBankInfo', { pageNum: 1, pageSize: 10, ...params })

export const modifyYeePayInfo = (data: BankCardChangeRequest) => httpPost<unknown>('/parent/yeePay/modifyInfo', data)
