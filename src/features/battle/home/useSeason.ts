import dayjs from 'dayjs'
import { shallowReactive } from 'vue'
import { getUserPkHomepageData, initPkDailyDate, settleRank, submitPk, type PkHomepageData, type PkSettlement } from '@/api/pk'
import { isRefusal } from '@/http/messages'
import { usePage } from '@/phone/pages'
import { pendingErrands } from '@/shared/errands/journal'
import { checkRegularly } from '@/shared/errands/onResolved'
import { resolveErrands } from '@/shared/errands/outcomes'
import { useErrand } from '@/shared/errands/useErrand'

/** A battle's report that has not got through by then may never do so, and is waited for no longer. */
const LONGEST_WAIT = 3 * 60_000

/** The reports of battles that are still on their way. */
const reportsUnderWay = () => pendingErrands(submitPk.url).filter(({ writtenAt }) => Date.now() - writtenAt < LONGEST_WAIT)

/** The learner's standing, and the settlement of a season that is over. The user has been told of a failure; it changes nothing here. */
export function useSeason() {
  const page = usePage()
  const settlement = useErrand(settleRank, '赛季结算')
  /** Whose figures the learner has not seen; the server may be done with it. */
  let unseen: number | undefined
  /** What this visit has still to do; with a report on its way the season has been loaded once, without setting up the day. */
  let due: 'load' | 'reload' | undefined

  const season = shallowReactive({
    pkData: {} as Partial<PkHomepageData>,
    /** There while its pop-up is open; empty until the figures have come. */
    settleRankData: undefined as Partial<PkSettlement> | undefined,
    getPkData,
  })

  async function getPkData() {
    season.settleRankData = undefined
    try {
      const pkData = await getUserPkHomepageData()
      const { seasonId, seasonIdNow } = pkData
      season.pkData = pkData
      if (seasonId !== seasonIdNow) unseen = seasonId
      // The last season's figures need its last report, which is tried before the day is set up.
      if (unseen === undefined || due || reportsUnderWay().length) return
      season.settleRankData ??= {}
      const figures = await settlement.send({ seasonId: unseen })
      unseen = undefined
      // The new season may have been opened meanwhile.
      if (season.settleRankData) season.settleRankData = { ...figures }
    } catch (error) {
      if (isRefusal(error)) unseen = undefined
      console.error(error)
    }
  }

  /**
   * Setting up the day calls off battles that look lost, and the server may take no report of such a battle any more.
   * But without it there are no quick battles on a new day.
   */
  async function initPkDate() {
    await resolveErrands(submitPk.url)
    const isHeldBack = reportsUnderWay().some(({ writtenAt }) => dayjs(writtenAt).isSame(dayjs(), 'day'))
    if (!due || isHeldBack || !page.onTop.value) return
    const isReload = due === 'reload'
    due = undefined
    try {
      await initPkDailyDate()
    } catch (error) {
      return console.error(error)
    }
    // Whoever reads the figures of a season loads the next one when they are done.
    if (!isReload || !season.settleRankData) await getPkData()
  }

  page.onShow(() => {
    // A report that is waited for no longer is still tried first, and on a dead connection that takes a minute.
    due = pendingErrands(submitPk.url).length ? 'reload' : 'load'
    if (due === 'reload') void getPkData()
  })
  checkRegularly(initPkDate)

  return season
}
