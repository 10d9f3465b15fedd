import { httpGet, httpPost } from '@/http/http'
import type { UserProfile } from '@/store/account'
import type { Id, Paged, PageQuery } from './records'
import { withTextCodes } from './regionCodes'
import { getCachedParentId } from './student'

export type { LoginToken, MemberRole, UserProfile } from '@/store/account'

/* Signing in, beside the requests that the stores make. */

/** Sends a sign-in code to the phone. */
export const sendSmsCode = (phone: string) => httpPost<void>('/parent/sendSmsCode', { phone })

/** `password` is the MD5 digest of the new one. */
export const forgetPassword = (form: { phone: string; code: string; password: string }) => httpPost<void>('/parent/forgetPassword', form)

/* Profile. */

export type ProfileChange = Partial<
  Pick<UserProfile, 'name' | 'nickname' | 'imagePath' | 'phone' | 'province' | 'city' | 'area' | 'provinceName' | 'cityName' | 'areaName'>
> & {
  id: number
  /** Proves that a new phone number is the parent's. */
  newSmsCode?: string
  /** The same for the old one, while it is at hand. */
  smsCode?: string
}

/** Changes only the fields that are sent. */
export const updateParentInfo = (change: ProfileChange) => httpPost<void>('/parent/updateParentInfo', change)

/** The new-user guide was seen. */
export const updateUserViewStatus = () => httpPost<void>('/parent/updateUserViewStatus')

/** The level map's tip was seen. */
export const userUpdateStatus = () => httpPost<void>('/parent/userUpdateStatus')

/** A province, a city of it or a district of that. */
export interface RegionNode {
  regionCode: string
  regionName: string
  childList?: RegionNode[]
  /** Anything but 0: taken, where a region can be taken only once. */
  occupy?: number
}

export const fetchSysRegion = () => httpGet<RegionNode[]>('/parent/getSysRegion').then(withTextCodes)

/** What a parent is to the app: one who recommends it, a parent, or both. */
export interface ParentRole {
  id: number
  name: string
  /** 0: on offer. */
  status: number
}

/** The server knows the roles for parents as type 2. */
export const getParentRoleList = () => httpGet<ParentRole[]>('/parent/getRoleList', { type: 2 })

/** `roleIds` are joined by ",". */
export const bindParentRole = (query: { roleIds: string }) => httpPost<void>('/parent/bindParentRole', undefined, query)

/** Binds a parent to the one whose link they followed. */
export const addTemporaryUserRelation = (relation: { ancestorId: number; descendantId: number }) =>
  httpPost<void>('/parent/addTemporaryUserRelation', relation)

/* Daily sign-in and tasks. */

export interface SignStatus {
  signedToday: boolean
  signedYesterday?: boolean
  /** Days of the current run on the 7-day card. */
  effectiveDay: number
  /** Days in a row. */
  continuous: number
  /** Days ever. */
  cumulative: number
}

/** Of the given parent, else of the signed-in one. */
export function getSignStatus(parentId?: Id | null) {
  const id = parentId || getCachedParentId()
  return httpGet<SignStatus>('/parent/getSignStatus', id ? { parentId: id } : undefined)
}

export const doSign = () => httpGet<void>('/parent/doSign')

/** 0 to do, 1 done with its reward waiting, 2 claimed. */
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
  /** Renewed every day. */
  todayTask: TaskItem[]
  /** Done once. */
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
  province: string
  city: string
  area: string
  provinceName: string
  cityName: string
  areaName: string
}

export const fetchAddressList = (params: PageQuery) =>
  httpGet<Paged<PostalAddress>>('/parent/selectUserAddress', params).then(withTextCodes)

/** These four answer 1 on success. */
export const addAddressApi = (data: Omit<PostalAddress, 'id'>) => httpPost<number>('/parent/insertUserAddress', data)
export const updateAddressApi = (data: PostalAddress) => httpPost<number>('/parent/updateUserAddress', data)
export const setDefaultAddress = (id: number) => httpPost<number>('/parent/updateUserAddress', { id, isDefault: 1 })
export const deleteAddressApi = (id: number) => httpPost<number>('/parent/deleteUserAddress', undefined, { id })

/* Invitations and orders. */

export interface InvitationRank {
  id: number
  name: string
  /** Invited parents. */
  num: number
  imagePath: string
  /** Place on the list, from 1. */
  panKing: number | null
}

/** Best first; the last row is the signed-in parent's own. `type` 0: this month, 1: all time. */
export const getInvitationRankingList = (data: { type: 0 | 1 }) => httpGet<InvitationRank[]>('/parent/group/getInvitationRankingList', data)

/** Ids of paid trial-course orders whose form is still to be filled in. */
export async function getUnfilledExperienceCourseOrders() {
  const ids = await httpGet<(Id | null)[] | null>('/parent/goods/getUnfilledExperienceCourseOrders')
  return Array.isArray(ids) ? ids.map((id) => String(id ?? '').trim()).filter(Boolean) : []
}
