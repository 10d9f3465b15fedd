import { httpGet, httpPost, IN_BACKGROUND } from '@/http/http'
import { authoriseWechat } from '@/phone/wechat'

/*
 * The requests that sign a parent in and load their profile. They are declared here, and not in `src/api`, because the stores can't
 * import from there. `src/api/parent.ts` exports the types again, for the pages.
 */

/** 1: guest, 2: member, 3: partner, 4 to 6: shareholder with one to three stars. */
export type MemberRole = 1 | 2 | 3 | 4 | 5 | 6

export interface UserProfile {
  id?: number
  /** -1 while nobody is signed in. */
  userId: number
  parentId?: number
  name: string
  nickname: string
  /** A full address, or a path on the static-file host. */
  imagePath: string
  phone?: string
  /** The phone number, if `phone` is missing. */
  mobile?: string
  /** When the phone number was last changed. */
  updatePhoneDate?: string
  roleId?: MemberRole
  level?: number
  /** Coins. */
  integral?: number
  /** Wallet balance. */
  points?: number
  /** 1 if a login password is set. */
  isPassword?: number
  /** 1 if a pay password is set. */
  isPayPassword?: number
  /** 1 if the account is bound to WeChat, which is needed to pay for a course. */
  isOpenId?: number
  /** 1 if the parent's real name is verified. Only then are there `verificationName` and the fields of the bank card for payouts. */
  verification?: number
  verificationName?: string
  bankCard?: string
  bankName?: string
  bankCode?: string
  /** The card's number, if `bankCard` is missing. */
  bankCardNo?: string
  /** The bank's code, if `bankCode` is missing. */
  branchBankCode?: string
  /** The parent's own referral code. */
  inviteCode?: string
  /** Phone number and name of the parent who has invited this one. The invitation is valid until `endTime`. */
  invitePhone?: string
  inviteName?: string
  endTime?: string
  /** 1 if the parent has seen the guide for new users. */
  viewStatus?: number
  /** 1 if the parent has seen the tip on the level map. */
  updateStatus?: number
  province?: string
  city?: string
  area?: string
  provinceName?: string
  cityName?: string
  areaName?: string
  /** How many words, sentences and articles the child has learned. */
  wordsLearned?: number
  sentencesLearned?: number
  readingLearned?: number
  userMedalVO?: { sort: number; name: string } | null
  roleInfoVOList?: { id: number; name: string }[]
}

export interface LoginToken {
  token: string
  /** Seconds. */
  expiresIn: number
}

/** The tokens of a server that renews them. The token store can keep them, but the current server returns a `LoginToken`. */
export interface DoubleToken {
  accessToken: string
  refreshToken: string
  /** `accessExpiresIn` and `refreshExpiresIn` are in seconds. */
  accessExpiresIn: number
  refreshExpiresIn: number
}

export const isSingleTokenRes = (token: object): token is LoginToken => 'token' in token && !('refreshToken' in token)
export const isDoubleTokenRes = (token: object): token is DoubleToken => 'accessToken' in token && 'refreshToken' in token

/** `password` is the MD5 digest of the typed password. */
export const login = (form: { phone: string; password: string }) => httpPost<LoginToken>('/parent/login', form)

/** Signs in with a text-message code. For a phone number that the server does not know yet, it creates an account. */
export const smslogin = (form: { phone: string; code: string }) => httpPost<LoginToken>('/parent/smsLogin', form)

export const wxLogin = (data: { phone: string; openCode: string }) => httpPost<LoginToken>('/parent/wechat/login', data)
export const getWxCode = authoriseWechat

/** Loads the parent's profile. Shows no toast after a failure: it would replace the message of another request. */
export const getUserInfo = () => httpGet<UserProfile>('/parent/getUserInfo', undefined, undefined, IN_BACKGROUND)
