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

/** Of an address that can't be decoded, the id alone counts. */
export function readQuery(address: string, query: RecordQuery): RecordQuery {
  try {
    decodeURI(address)
    return query
  } catch {
    return { userId: query.userId }
  }
}

/** Whose record it is: the team member's that the address names, else the signed-in account's. */
export function learnerOf(query: RecordQuery, own: Partial<UserProfile>): Learner {
  const userId = idOf(query.userId)
  if (!userId) return { userId: idOf(own.userId ?? own.id), name: own.name || NAMELESS, imagePath: own.imagePath }
  return { userId, name: query.name || query.phone || '成员', imagePath: query.avatar }
}
