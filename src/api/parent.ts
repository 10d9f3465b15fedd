import { httpGet, httpPost } from '@/http/http'
import type { UserProfile } from '@/store/account'
import type { Id, Paged, PageQuery } from './records'
import { getCachedParentId } from './student'

export type { LoginToken, MemberRole, UserProfile } from '@/store/account'

/* Codes and passwords for signing in. The sign-in requests are in `store/account.ts`. */

/** Sends a sign-in code to the phone. */
export const sendSmsCode = (phone: string) => httpPost<void>('/parent/sendSmsCode', { phone })

/** `password` is the MD5 digest of the new one. */
export const forgetPassword = (form: { phone: string; code: string; password: string }) => httpPost<void>('/parent/forgetPassword', form)

/* Profile. */

export type ProfileChange = Partial<
  Pick<UserProfile, 'name' | 'nickname' | 'imagePath' | 'phone' | 'provinceName' | 'cityName' | 'areaName'>
> & {
  id: number
  /** The codes of the regions, as `fetchSysRegion` returns them. */
  province?: Id
  city?: Id
  area?: Id
  /** Text-message code sent to the new phone number. */
  newSmsCode?: string
  /** Text-message code sent to the old number. Missing if the parent no longer has it. */
  smsCode?: string
}

/** Changes only the fields that are sent. */
export const updateParentInfo = (change: ProfileChange) => httpPost<void>('/parent/updateParentInfo', change)

/** Records that the parent has seen the guide for new users. */
export const updateUserViewStatus = () => httpPost<void>('/parent/updateUserViewStatus')

/** Records that the parent has seen the tip on the level map. */
export const userUpdateStatus = () => httpPost<void>('/parent/userUpdateStatus')

/** A province, a city or a district. */
export interface RegionNode {
  /** A number on some servers, text on others. */
  regionCode: Id
  regionName: string
  childList?: RegionNode[]
  /** 0 or missing if no shareholder has chosen this region as their own. Each region can be chosen by only one. */
  occupy?: number
}

export const fetchSysRegion = () => httpGet<RegionNode[]>('/parent/getSysRegion')

/** A role that a new parent can choose, such as recommending the app to others. */
export interface ParentRole {
  id: number
  name: string
  /** 0 if the role can be chosen. */
  status: number
}

/** Type 2 means the roles for parents. */
export const getParentRoleList = () => httpGet<ParentRole[]>('/parent/getRoleList', { type: 2 })

/** `roleIds` are joined by ",". */
export const bindParentRole = (query: { roleIds: string }) => httpPost<void>('/parent/bindParentRole', undefined, query)

/** Binds a parent to the one who has invited them. */
export const addTemporaryUserRelation = (relation: { ancestorId: number; descendantId: number }) =>
  httpPost<void>('/parent/addTemporaryUserRelation', relation)

/* Daily sign-in and tasks. */

export interface SignStatus {
  signedToday: boolean
  signedYesterday?: boolean
  /** Number of days signed in on the current 7-day card. */
  effectiveDay: number
  /** Number of consecutive days. */
  continuous: number
  /** Number of days in all. */
  cumulative: number
}

/** Returns the sign-in status of `parentId`, or else of the signed-in parent. */
export function getSignStatus(parentId?: Id | null) {
  const id = parentId || getCachedParentId()
  return httpGet<SignStatus>('/parent/getSignStatus', id ? { parentId: id } : undefined)
}

export const doSign = () => httpGet<void>('/parent/doSign')

/** 0 to do, 1 done, 2 reward claimed. */
export type TaskStatus = 0 | 1 | 2

export interface TaskItem {
  id: number
  taskCode: string
  taskName: string
  status: TaskStatus
  /** Coins. */
  rewardNum: number
}

export interface TaskConfig {
  /** Tasks that can be done every day. */
  todayTask: TaskItem[]
  /** Tasks that can be done only once. */
  disposableTask: TaskItem[]
}

export const getTaskConfig = () => httpGet<TaskConfig>('/parent/getTaskConfig')
export const updateTaskStatus = (data: { taskId: number; status: 1 }) => httpPost<void>('/parent/updateTaskStatus', data)
/** Claims the reward of a task that is done. */
export const completeTask = (data: { taskId: Id }) => httpPost<void>('/parent/completeTask', data)

/* Postal addresses. */

export interface PostalAddress {
  id: number
  userId: number
  name: string
  phone: string
  detailedAddress: string
  isDefault: 0 | 1
  /** The codes of the regions, as `fetchSysRegion` returns them. */
  province: Id
  city: Id
  area: Id
  provinceName: string
  cityName: string
  areaName: string
}

export const fetchAddressList = (params: PageQuery) => httpGet<Paged<PostalAddress>>('/parent/selectUserAddress', params)

/** Adds an address. This request and the next three return 1 on success. */
export const addAddressApi = (data: Omit<PostalAddress, 'id'>) => httpPost<number>('/parent/insertUserAddress', data)
export const updateAddressApi = (data: PostalAddress) => httpPost<number>('/parent/updateUserAddress', data)
export const setDefaultAddress = (id: number) => httpPost<number>('/parent/updateUserAddress', { id, isDefault: 1 })
export const deleteAddressApi = (id: number) => httpPost<number>('/parent/deleteUserAddress', undefined, { id })

/* Invitations and orders. */

export interface InvitationRank {
  id: number
  name: string
  /** Number of invited parents. */
  num: number
  imagePath: string
  /** Rank, from 1. */
  panKing: number | null
}

/** Returns the ranking, best first. The last row is the signed-in parent's. `type` 0: this month, 1: all time. */
export const getInvitationRankingList = (data: { type: 0 | 1 }) => httpGet<InvitationRank[]>('/parent/group/getInvitationRankingList', data)

/** Returns the ids of paid orders of trial lessons whose form hasn't been filled in yet. */
export async function getUnfilledExperienceCourseOrders() {
  const ids = await httpGet<(Id | null)[] | null>('/parent/goods/getUnfilledExperienceCourseOrders')
  return Array.isArray(ids) ? ids.map((id) => String(id ?? '').trim()).filter(Boolean) : []
}
