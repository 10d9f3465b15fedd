/*
 * Returns the picture of a student, or the default picture if the student or the logo is missing
 * or blank.
 */
import type { FormalStudent } from '@/api/student'
import { getOssImageUrl } from '@/http/hosts'
import { formatStudentAvatar } from '@/shared/account/students'
import { trimmed } from './lesson'

export function studentAvatar(student?: FormalStudent) {
  const logo = trimmed(student?.logo)
  return logo ? formatStudentAvatar(logo) : getOssImageUrl('/images/me/courseGoods/avatar.png')
}
