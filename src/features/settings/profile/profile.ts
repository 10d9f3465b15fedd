import type { UserProfile } from '@/api/parent'
import { maskPhone } from '@/shared/forms/phone'

type Profile = Partial<UserProfile>

const ROLES = ['游客', '会员', '联创合伙人', '一星股东', '二星股东', '三星股东']

export const membershipText = ({ roleId }: Profile) => ROLES[Number(roleId) - 1] ?? '游客'
export const cityText = ({ provinceName, cityName, areaName }: Profile) => [provinceName, cityName, areaName].join('') || '未设置'
export const recommenderText = ({ inviteName, invitePhone }: Profile) =>
  [inviteName, maskPhone(invitePhone ?? '')].filter(Boolean).join('  ') || '未填写'

/** Returns the fields that a parent can change on this page. */
export const editableOf = ({ name, imagePath }: Profile) => ({ name: (name ?? '').trim(), imagePath: (imagePath ?? '').trim() })
export type Editable = ReturnType<typeof editableOf>

export const changesFrom = (baseline: Editable, { name, imagePath }: Editable): Partial<Editable> => ({
  ...(name !== baseline.name && { name }),
  ...(imagePath !== baseline.imagePath && { imagePath }),
})

/** Returns the words in the server's answer. It is a list, or an object with the list in `data` or `list`. */
export function sensitiveWordsIn(answer: unknown) {
  const { data, list } = (answer ?? {}) as { data?: unknown; list?: unknown }
  const words: unknown[] = [answer, data, list].find(Array.isArray) ?? []
  return words.map((word) => String(word ?? '')).filter(Boolean)
}

export const findHitSensitiveWord = (words: string[], name: string) =>
  words.map((word) => word.trim()).find((word) => word && name.includes(word))
