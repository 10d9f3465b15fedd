import type { FormalStudent } from '@/api/student'
import type { MergedStudent } from '@/shared/account/students'
import { isValidPhone } from '@/shared/forms/phone'

/** Both trimmed. */
export interface TypedStudent {
  name: string
  phone: string
}

/** The first thing that is missing or wrong; empty when all is well. */
export function objectionTo({ name, phone }: TypedStudent) {
  if (!name) return '请输入学生姓名'
  if (!phone) return '请输入联系方式'
  return isValidPhone(phone) ? '' : '请输入正确的手机号'
}

export const getAvatarText = (nickname?: string) => [...(nickname ?? '').trim()][0] ?? '学'

export const matchesIn = (answer: FormalStudent[] | null) => (Array.isArray(answer) ? answer.filter((match) => match?.id) : [])

/** Whose account the student belongs to is not kept: the purchase names the student alone. */
export const linkedStudent = ({ id, nickname, phone, username }: FormalStudent, typed: TypedStudent): MergedStudent => ({
  id,
  sourceType: 'formal',
  nickname: nickname || typed.name,
  phone: phone || typed.phone,
  username: username || '',
  isDefault: 0,
})
