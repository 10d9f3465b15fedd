/* Helps `usePagedList` to join the rows that it has with those that it loads later. Rows without an id are never recognised. */

type IdOf<Item> = (row: Item) => unknown

/** Returns `earlier` and `next` in one list, without the rows of `next` that `earlier` already has: new rows on the server push old ones to the next page. */
export function joinRows<Item>(earlier: Item[], next: Item[], idOf: IdOf<Item>) {
  const ids = new Set(earlier.map(idOf))
  return [...earlier, ...next.filter((row) => !idOf(row) || !ids.has(idOf(row)))]
}

/**
 * Finds the old version of `rows`, which follow each other on the server and are expected at about `expectedIndex` of `list`. Returns the
 * indexes of its first row and of the row after its last, or undefined if there is none.
 */
export function findOldRows<Item>(list: Item[], rows: Item[], expectedIndex: number, idOf: IdOf<Item>) {
  const indexes = new Map(list.map((row, index) => [idOf(row), index]))
  const found = rows
    .filter(idOf)
    .flatMap((row) => indexes.get(idOf(row)) ?? [])
    // A row that is further away was moved by the server.
    .filter((index) => Math.abs(index - expectedIndex) < 2 * rows.length)
  const [first, last] = [found[0], found.at(-1)]
  return first === undefined || last === undefined ? undefined : { start: Math.min(first, last), end: last + 1 }
}

/**
 * Returns which part of the list is above the lower edge of the screen: 0 if the user hasn't scrolled, 1 at the end of the list. `page` is the
 * element of the page, which contains the box that scrolls. A dialog or another page may cover it.
 */
export function findScrolledPart(page?: Element | null) {
  const box = [...(page?.querySelectorAll('*') ?? [])].find(({ scrollTop }) => scrollTop > 0)
  return box ? (box.scrollTop + box.clientHeight) / box.scrollHeight : 0
}
