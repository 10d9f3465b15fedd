/** "YYYY-MM-DD"; both may be the same day. */
export interface DateRange {
  startDate: string
  endDate: string
}
