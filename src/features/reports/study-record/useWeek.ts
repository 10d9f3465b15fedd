import type { Dayjs } from 'dayjs'
import { shallowReactive } from 'vue'
import type { Period } from '@/api/studyCentre'
import type { RecordState } from '@/shared/controls/useRecord'
import { getWeekStartMonday, periodOf } from './weeks'

export type Week<Day = unknown> = ReturnType<typeof useWeek<Day>>

/** Loads the figures for the days of a week. `move` shows another week, but none after the current one. `failure` is a text for the log. */
export function useWeek<Day>(fetchDays: (period: Period) => Promise<Day[] | null>, failure: string) {
  const currentWeekStart = getWeekStartMonday()
  /** Number of the latest request. */
  let latest = 0
  /** The Monday of the week to which `days` belong. */
  let loadedMonday: Dayjs | undefined

  const week = shallowReactive({
    monday: currentWeekStart,
    days: [] as Day[],
    state: 'new' as RecordState,

    get isLatest(): boolean {
      return !week.monday.isBefore(currentWeekStart)
    },

    async load() {
      const [request, monday] = [++latest, week.monday]
      if (week.state !== 'loaded') week.state = 'loading'
      try {
        const days = await fetchDays(periodOf(monday))
        if (request === latest) [week.days, loadedMonday, week.state] = [days ?? [], monday, 'loaded']
      } catch (error) {
        console.error(failure, error)
        // Keeps the old figures only if they belong to the requested week.
        if (request === latest && !loadedMonday?.isSame(monday)) [week.days, loadedMonday, week.state] = [[], undefined, 'failed']
      }
    },

    async move(weeks: 1 | -1) {
      if (weeks > 0 && week.isLatest) return
      week.monday = week.monday.add(7 * weeks, 'day')
      await week.load()
    },
  })
  return week
}
