export interface ReportTable {
  /** `utils` is the unit, shown after the title. */
  thData: { title: string; utils?: string }[]
  /** `icon` is the address of a picture before the value. */
  tBodyData: { value: string | number; icon?: string }[][]
}

export const heads = (...titles: string[]) => titles.map((title) => ({ title }))
export const cells = (...values: (string | number)[]) => values.map((value) => ({ value }))
