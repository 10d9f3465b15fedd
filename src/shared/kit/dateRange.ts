/** Both dates are written as "2025-03-31" and belong to the range. */
export interface DateRange {
  startDate: string
  endDate: string
}
