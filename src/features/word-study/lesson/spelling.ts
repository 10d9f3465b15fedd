/** For each slot, the index of the chunk in it. Undefined if the slot is empty. */
type Slots = readonly (number | undefined)[]

export const emptySlots = (chunks: readonly string[]): Slots => chunks.map(() => undefined)

export const isFull = (slots: Slots) => slots.length > 0 && !slots.includes(undefined)

/** Places a chunk in the first empty slot, unless it is in a slot already. */
export function place(slots: Slots, chunkIndex: number): Slots {
  const emptySlot = slots.indexOf(undefined)
  if (emptySlot < 0 || slots.includes(chunkIndex)) return slots
  return slots.map((current, slot) => (slot === emptySlot ? chunkIndex : current))
}

/**
 * Empties a slot, so that its chunk can be chosen again. Of equal chunks, such as "na" in "banana", this is always the first one that is
 * placed, whichever was tapped.
 */
export function takeOut(slots: Slots, slot: number, chunks: readonly string[]): Slots {
  const taken = slots[slot]
  if (taken === undefined) return slots
  const freed = chunks.findIndex((text, chunkIndex) => text === chunks[taken] && slots.includes(chunkIndex))
  return slots.map((current, index) => (index === slot ? undefined : current === freed ? taken : current))
}

/** Makes spellings comparable: case, spaces and punctuation don't matter. */
const normalizeForCompare = (text: string) => text.replace(/[…()（）.\s\-_]/g, '').toLowerCase()

export const isSpelledRight = (slots: Slots, chunks: readonly string[], word: string) =>
  normalizeForCompare(slots.map((chunkIndex) => (chunkIndex === undefined ? '' : chunks[chunkIndex])).join('')) ===
  normalizeForCompare(word)

/** Returns the size of the text in all slots, in `rpx`: the longer the longest chunk, the smaller. */
export function slotTextSize(chunks: readonly string[]) {
  const longest = Math.max(0, ...chunks.map((chunk) => chunk.length))
  if (longest >= 22) return 32
  return longest >= 12 ? 50 : 68
}
