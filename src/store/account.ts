import { httpGet, httpPost, IN_BACKGROUND } from '@/http/http'
import { authoriseWechat } from '@/phone/wechat'

/*
 * The requests that sign a parent in. They stand with the stores, which make them; pages find them
 * again in `src/api/parent`.
 */

/** 1 guest, 2 member, 3 partner, 4 to 6 one- to three-star shareholder. */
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
  /** Some records name the phone so. */
  mobile?: string
  /** When the phone was last changed. */
  updatePhoneDate?: string
  roleId?: MemberRole
  level?: number
  /** Coins. */
  integral?: number
  /** Wallet balance. */
  points?: number
  /** 1 once a login password or a pay password is set, or WeChat is bound for paying. */
  isPassword?: number
  isPayPassword?: number
  isOpenId?: number
  /** 1 once the real name is verified; with it come the name and the payout card. */
  verification?: number
  verificationName?: string
  bankCard?: string
  bankName?: string
  bankCode?: string
  /** Some records name the card and its bank's code so. */
  bankCardNo?: string
  branchBankCode?: string
  /** The parent's own referral code. */
  inviteCode?: string
  /** Who invited the parent, and until when that holds. */
  invitePhone?: string
  inviteName?: string
  endTime?: string
  /** 1 once the new-user guide was seen. */
  viewStatus?: number
  /** 1 once the level map's tip was seen. */
  updateStatus?: number
  province?: string
  city?: string
  area?: string
  provinceName?: string
  cityName?: string
  areaName?: string
  /** All that the child has learned. */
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

/** The form of a server that renews tokens. It can be kept; this app signs in with the single form. */
export interface DoubleToken {
  accessToken: string
  refreshToken: string
  /** Seconds. */
  accessExpiresIn: number
  refreshExpiresIn: number
}

export const isSingleTokenRes = (token: object): token is LoginToken => 'token' in token && !('refreshToken' in token)
export const isDoubleTokenRes = (token: object): token is DoubleToken => 'accessToken' in token && 'refreshToken' in token

/** `password` is the MD5 digest of what was typed. */
export const login = (form: { phone: string; password: string }) => httpPost<LoginToken>('/parent/login', form)

/** Also opens the account of a number that the server does not know yet. */
export const smslogin = (form: { phone: string; code: string }) => httpPost<LoginToken>('/parent/smsLogin', form)

export const wxLogin = (data: { phone: string; openCode: string }) => httpPost<LoginToken>('/parent/wechat/login', data)
export const getWxCode = authoriseWechat
/** It is asked for beside other things: that there is no answer must not hide what the parent has just been told. */
export const getUserInfo = () => httpGet<UserProfile>('/parent/getUserInfo', undefined, undefined, IN_BACKGROUND)
