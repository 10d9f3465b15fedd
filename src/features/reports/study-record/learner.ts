import { NAMELESS } from '@/shared/account/name'
import type { UserProfile } from '@/store/account'

export type RecordQuery = Partial<Record<'userId' | 'name' | 'phone' | 'avatar', string>>

interface Learner {
  /** Undefined for a guest. */
  userId?: number
  name: string
  imagePath?: string
}

const idOf = (value: unknown) => (Number(value) > 0 && Number.isFinite(Number(value)) ? Number(value) : undefined)

/** Returns the page's query. If the address can't be decoded, its texts are unreadable: then returns the id only. */
export function readQuery(address: string, query: RecordQuery): RecordQuery {
  try {
    decodeURI(address)
    return query
  } catch {
    return { userId: query.userId }
  }
}

/** Returns whose record the page shows: the team member in the query, or else the signed-in user. */
export function learnerOf(query: RecordQuery, own: Partial<UserProfile>): Learner {
  const userId = idOf(query.userId)
  if (!userId) return { userId: idOf(own.userId ?? own.id), name: own.name || NAMELESS, imagePath: own.imagePath }
  return { userId, name: query.name || query.phone || '成员', imagePath: query.avatar }
}
