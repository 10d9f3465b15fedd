import { NAMELESS } from '@/shared/account/name'
import type { UserProfile } from '@/store/account'

export type RecordQuery = Partial<Record<'userId' | 'name' | 'phone' | 'avatar', string>>

interface Learner {
  /** None for a guest. */
  userId?: number
  name: string
  imagePath?: string
}

const idOf = (value: unknown) => (Number(value) > 0 && Number.isFinite(Number(value)) ? Number(value) : undefined)

/** One text that can't be decoded makes all of them count as missing. */
function displayOf({ name = '', phone = '', avatar = '' }: RecordQuery) {
  try {
    return [name, phone, avatar].map(decodeURIComponent)
  } catch {
    return []
  }
}

/** Whose record it is: the team member's that the address names, else the signed-in account's. */
export function learnerOf(query: RecordQuery, own: Partial<UserProfile>): Learner {
  const userId = idOf(query.userId)
  if (!userId) return { userId: idOf(own.userId ?? own.id), name: own.name || NAMELESS, imagePath: own.imagePath }
  const [name, phone, imagePath] = displayOf(query)
  return { userId, name: name || phone || '成员', imagePath }
}
