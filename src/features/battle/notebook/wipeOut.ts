/** The item at `place` first, the others in their order. */
export const moveToFirst = <Item>(items: Item[], place: number) => [
  ...items.filter((_, index) => index === place),
  ...items.filter((_, index) => index !== place),
]

/** Whose unit tests the words were missed in. */
export interface TestedUnit {
  bookId: string
  unitId: string
}

/** The address of the lesson that studies `words`, and takes them out of the notebook. */
export function lessonOf(words: object[], unit?: TestedUnit) {
  const parameters = Object.entries({ data: JSON.stringify(words), ...unit })
  return `/pkg-study/analysis/index?${parameters.map(([name, value]) => `${name}=${encodeURIComponent(value)}`).join('&')}`
}
