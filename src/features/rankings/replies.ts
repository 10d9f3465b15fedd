/** An answer of the server. Some are wrapped in another `data` object, and some are missing. */
export type MaybeWrapped<Answer> = Answer | { data: Answer } | null | undefined

/** A record in which any field may be missing or null. */
export type Loose<Entry> = { [Field in keyof Entry]?: Entry[Field] | null }

export const unwrap = <Answer extends object>(reply: MaybeWrapped<Answer>) =>
  ((reply as { data?: Answer } | null)?.data ?? reply) as Answer | null | undefined

/** Returns the list in the answer, or an empty list if it has none. */
export function listIn<Item>(reply: MaybeWrapped<Item[]>): Item[] {
  const list = unwrap(reply)
  return Array.isArray(list) ? list : []
}
