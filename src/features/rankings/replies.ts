/** Some answers of the server come in a second envelope, some not at all. */
export type MaybeWrapped<Answer> = Answer | { data: Answer } | null | undefined

/** A record of which any field may be missing or null. */
export type Loose<Entry> = { [Field in keyof Entry]?: Entry[Field] | null }

export const unwrap = <Answer extends object>(reply: MaybeWrapped<Answer>) =>
  ((reply as { data?: Answer } | null)?.data ?? reply) as Answer | null | undefined

/** The answer's list; anything else counts as an empty one. */
export function listIn<Item>(reply: MaybeWrapped<Item[]>): Item[] {
  const list = unwrap(reply)
  return Array.isArray(list) ? list : []
}
