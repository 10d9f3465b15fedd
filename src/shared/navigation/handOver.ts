import { readStoredRecord } from '@/phone/storage'
import { storeForParent } from '@/store/parentData'

/* A list leaves the tapped row under a key of the phone's storage, and the row's own page takes it up. */

export const handOver = (key: string, row: object) => storeForParent(key, JSON.stringify(row))

/** The row that was left, if it is the one with that id. */
export function handedOver<Row extends { id?: unknown }>(key: string, id: number) {
  const row = readStoredRecord<Row>(key)
  return Number(row?.id) === id ? row : undefined
}
