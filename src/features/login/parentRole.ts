/*
 * Selects and formats the roles of a parent. Only a role with status 0 counts as available, both
 * in the list and in the search by keyword.
 */
import type { ParentRole, UserProfile } from '@/api/parent'

const isAvailable = ({ status }: ParentRole) => status === 0

/**
 * An answer that isn't an array, such as null, gives an empty list.
 */
export const availableRoles = (answer: unknown) => (Array.isArray(answer) ? (answer as ParentRole[]).filter(isAvailable) : [])

export const hasBoundParentRole = (profile?: Partial<UserProfile>) =>
  Array.isArray(profile?.roleInfoVOList) && profile.roleInfoVOList.length > 0

export const findParentRoleByKeyword = (roles: ParentRole[], keyword: string) =>
  roles.find((role) => isAvailable(role) && role.name.includes(keyword))

/** Joins role ids with commas, as the server expects them. Leaves out invalid ids. */
export const formatParentRoleIds = (ids: unknown[]) => ids.filter((id) => typeof id === 'number' && Number.isFinite(id) && id > 0).join(',')
