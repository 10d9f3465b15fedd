import type { FormalStudent } from '@/api/student'
import type { MergedStudent } from '@/shared/account/students'
import { isValidPhone } from '@/shared/forms/phone'

/** The content of the form, without spaces at the ends. */
export interface TypedStudent {
  name: string
  phone: string
}

/** Returns a message about the first thing that is missing or wrong, or an empty text. */
export function objectionTo({ name, phone }: TypedStudent) {
  if (!name) return '请输入学生姓名'
  if (!phone) return '请输入联系方式'
  return isValidPhone(phone) ? '' : '请输入正确的手机号'
}

export const getAvatarText = (nickname?: string) => [...(nickname ?? '').trim()][0] ?? '学'

export const validMatchesOf = (answer: FormalStudent[] | null) => (Array.isArray(answer) ? answer.filter((match) => match?.id) : [])

/** Returns a student whom the server has found, so that the parent can buy a course for them. They may belong to another parent. */
export const linkedStudent = ({ id, nickname, phone, username }: FormalStudent, typed: TypedStudent): MergedStudent => ({
  id,
  sourceType: 'formal',
  nickname: nickname || typed.name,
  phone: phone || typed.phone,
  username: username || '',
  isDefault: 0,
})
