/* Types and enums for withdrawals, which the local back-end imports, too. The requests are in `points.ts`. */

export enum WithdrawType {
  Wechat = 1,
  Alipay = 2,
  /** Found in old records. The app doesn't offer it. */
  OtherCard = 3,
  /** The bank card that the parent has verified with their real name. */
  BoundCard = 4,
}

export enum WithdrawStatus {
  Pending = 0,
  Agreed = 1,
  Refused = 2,
  Paid = 3,
}

/** The account that gets the money. */
export interface Payee {
  withdrawType: WithdrawType
  realName: string
  accountNo: string
  bankName: string
  branchBankCode?: string
  /** Path of the uploaded QR code of a WeChat or Alipay account. */
  qrcodeImg: string
}

export interface PointWithdrawRequest extends Payee {
  userId: number
  avatar: string
  /** MD5 digest. */
  payPassword: string
  phone: ''
  /** Yuan. */
  amount: number
}

export interface PointWithdrawRecord {
  id: number
  withdrawType: WithdrawType
  createTime: string
  amount: number
  status: WithdrawStatus
  rejectReason: string
}
