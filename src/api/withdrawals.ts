/* The records of a withdrawal, which the local back-end shares. */

export enum WithdrawType {
  Wechat = 1,
  Alipay = 2,
  /** Known to the records; the app does not ask for it. */
  OtherCard = 3,
  /** The card that was bound with the real name. */
  BoundCard = 4,
}

export enum WithdrawStatus {
  Pending = 0,
  Agreed = 1,
  Refused = 2,
  Paid = 3,
}

/** Where the money is to go. */
export interface Payee {
  withdrawType: WithdrawType
  realName: string
  accountNo: string
  bankName: string
  branchBankCode?: string
  /** The uploaded receipt code of a WeChat or Alipay account. */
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
