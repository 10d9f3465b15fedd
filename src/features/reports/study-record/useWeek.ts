import type { Dayjs } from 'dayjs'
import { shallowReactive } from 'vue'
import type { Period } from '@/api/studyCentre'
import type { RecordState } from '@/shared/controls/useRecord'
import { getWeekStartMonday, periodOf } from './weeks'

export type Week<Day = unknown> = ReturnType<typeof useWeek<Day>>

/** The days of a week that can be moved, up to the present one. `failure` is the line for the log. */
export function useWeek<Day>(fetchDays: (period: Period) => Promise<Day[] | null>, failure: string) {
  const currentWeekStart = getWeekStartMonday()
  let latest = 0
  let held: Dayjs | undefined

  const week = shallowReactive({
    monday: currentWeekStart,
    days: [] as Day[],
    state: 'new' as RecordState,

    get isLatest(): boolean {
      return !week.monday.isBefore(currentWeekStart)
    },

    async load() {
      const [mine, monday] = [++latest, week.monday]
      if (week.state !== 'loaded') week.state = 'loading'
      try {
        const days = await fetchDays(periodOf(monday))
        if (mine === latest) [week.days, held, week.state] = [days ?? [], monday, 'loaded']
      } catch (error) {
        console.error(failure, error)
        // Figures must not stand under the dates of another week.
        if (mine === latest && !held?.isSame(monday)) [week.days, held, week.state] = [[], undefined, 'failed']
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
