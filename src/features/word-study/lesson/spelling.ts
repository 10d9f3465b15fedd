/** A chunk in a slot, by its place in the word; an empty slot holds nothing. */
type Slots = readonly (number | undefined)[]

export const emptySlots = (chunks: readonly string[]): Slots => chunks.map(() => undefined)

export const isFull = (slots: Slots) => slots.length > 0 && !slots.includes(undefined)

/** Puts a chunk into the first free slot, unless it is placed already. */
export function place(slots: Slots, chunk: number): Slots {
  const free = slots.indexOf(undefined)
  return free < 0 || slots.includes(chunk) ? slots : slots.map((held, slot) => (slot === free ? chunk : held))
}

/** Empties a slot. Of placed chunks with the same text, the one that comes first in the word is free again. */
export function takeOut(slots: Slots, slot: number, chunks: readonly string[]): Slots {
  const taken = slots[slot]
  if (taken === undefined) return slots
  const freed = chunks.findIndex((text, chunk) => text === chunks[taken] && slots.includes(chunk))
  return slots.map((held, index) => (index === slot ? undefined : held === freed ? taken : held))
}

/** Case, spaces and marks don't count in a spelling. */
const normalizeForCompare = (text: string) => text.replace(/[…()（）.\s\-_]/g, '').toLowerCase()

export const isSpelledRight = (slots: Slots, chunks: readonly string[], word: string) =>
  normalizeForCompare(slots.map((chunk) => (chunk === undefined ? '' : chunks[chunk])).join('')) === normalizeForCompare(word)

/** Size of the text in the slots, in design units: all share the one that suits the longest chunk. */
export function slotTextSize(chunks: readonly string[]) {
  const longest = Math.max(0, ...chunks.map((chunk) => chunk.length))
  if (longest >= 22) return 32
  return longest >= 12 ? 50 : 68
}
