import type { ParentRole, UserProfile } from '@/api/parent'

const isOnOffer = ({ status }: ParentRole) => status === 0

export const rolesOnOffer = (answer: unknown) => (Array.isArray(answer) ? (answer as ParentRole[]).filter(isOnOffer) : [])

export const hasBoundParentRole = (profile?: Partial<UserProfile>) =>
  Array.isArray(profile?.roleInfoVOList) && profile.roleInfoVOList.length > 0

export const findParentRoleByKeyword = (roles: ParentRole[], keyword: string) =>
  roles.find((role) => isOnOffer(role) && role.name.includes(keyword))

/** As the server reads them; what is no id is left out. */
export const formatParentRoleIds = (ids: unknown[]) => ids.filter((id) => typeof id === 'number' && Number.isFinite(id) && id > 0).join(',')
