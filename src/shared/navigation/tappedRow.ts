import { readStoredRecord } from '@/phone/storage'
import { storeForParent } from '@/store/parentData'

/* Passes the tapped row of a list to the page with its details. That page can show the row until the details are loaded. */

/** Call this in the list, before you open the details. */
export const storeTappedRow = (key: string, row: object) => storeForParent(key, JSON.stringify(row))

/** Returns the stored row if it has this id; otherwise undefined. */
export function readTappedRow<Row extends { id?: unknown }>(key: string, id: number) {
  const row = readStoredRecord<Row>(key)
  return Number(row?.id) === id ? row : undefined
}
