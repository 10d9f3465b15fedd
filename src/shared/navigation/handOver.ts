import { readStoredRecord, store } from '@/phone/storage'

/* A list leaves the tapped row under a key of the phone's storage, and the row's own page takes it up. */

export function handOver(key: string, row: object) {
  try {
    store(key, JSON.stringify(row))
  } catch (error) {
    console.warn(`${key} could not be stored`, error)
  }
}

/** The row that was left, if it is the one with that id. */
export function handedOver<Row extends { id?: unknown }>(key: string, id: number) {
  const row = readStoredRecord<Row>(key)
  return Number(row?.id) === id ? row : undefined
}
