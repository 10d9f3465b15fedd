import { readStoredRecord } from '@/phone/storage'
import { storeForParent } from '@/store/parentData'

/* Passes a row of a list to the page with its details, which can show it while its own request is pending, or if that fails. */

/** Call this in the list, before you open the details. */
export const storeTappedRow = (key: string, row: object) => storeForParent(key, JSON.stringify(row))

/** Returns the stored row if it has this id; otherwise undefined. */
export function readTappedRow<Row extends { id?: unknown }>(key: string, id: number) {
  const row = readStoredRecord<Row>(key)
  return Number(row?.id) === id ? row : undefined
}
