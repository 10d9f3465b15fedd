import type { CurrentBook } from '@/api/bookUnit'
import { getStored } from '@/phone/storage'

/** The textbook being studied, as it is stored under "booklist"; an empty record while there is none. */
export function readCurrentBook(): Partial<CurrentBook> {
  const stored = getStored('booklist')
  return stored && typeof stored === 'object' && !Array.isArray(stored) ? stored : {}
}
