import dayjs from 'dayjs'
import { shallowReactive } from 'vue'
import { getUserPkHomepageData, initPkDailyDate, settleRank, submitPk, type PkHomepageData, type PkSettlement } from '@/api/pk'
import { isRefusal } from '@/http/messages'
import { usePage } from '@/phone/pages'
import { pendingErrands } from '@/shared/errands/journal'
import { checkRegularly } from '@/shared/errands/onResolved'
import { resolveErrands } from '@/shared/errands/outcomes'
import { useErrand } from '@/shared/errands/useErrand'

/** How long the page waits for a battle's result to be submitted, before it sets up the day without it. */
const MAX_SUBMISSION_WAIT = 3 * 60_000

/** Returns the recent battles whose results the server may lack. */
const pendingSubmissions = () => pendingErrands(submitPk.url).filter(({ writtenAt }) => Date.now() - writtenAt < MAX_SUBMISSION_WAIT)

/** Loads the learner's figures in the current season, and settles the previous season when it is over. */
export function useSeason() {
  const page = usePage()
  const settlement = useErrand(settleRank, '赛季结算')
  /** The previous season, until the learner has seen its figures. The server may have settled it already. */
  let unseenSeasonId: number | undefined
  /**
   * Says that the day has still to be set up and the season to be loaded. "reload": the season was already loaded once, because a
   * battle's result was pending.
   */
  let dueLoad: 'load' | 'reload' | undefined

  const season = shallowReactive({
    pkData: {} as Partial<PkHomepageData>,
    /** Set while the settlement popup is open, and empty until its figures have loaded. */
    settleRankData: undefined as Partial<PkSettlement> | undefined,
    getPkData,
  })

  async function getPkData() {
    season.settleRankData = undefined
    try {
      const pkData = await getUserPkHomepageData()
      const { seasonId, seasonIdNow } = pkData
      season.pkData = pkData
      if (seasonId !== seasonIdNow) unseenSeasonId = seasonId
      // The figures must include the last battle, so its result is submitted first.
      if (unseenSeasonId === undefined || dueLoad || pendingSubmissions().length) return
      season.settleRankData ??= {}
      const figures = await settlement.send({ seasonId: unseenSeasonId })
      unseenSeasonId = undefined
      // The learner may have closed the popup meanwhile.
      if (season.settleRankData) season.settleRankData = { ...figures }
    } catch (error) {
      if (isRefusal(error)) unseenSeasonId = undefined
      console.error(error)
    }
  }

  /**
   * Sets up the day and loads the season. When a day is set up, the server cancels battles without a result, and may refuse the result
   * later. Therefore pending results are submitted first. After midnight, a result that can't be submitted no longer delays this: the
   * new day has no quick battles until it is set up.
   */
  async function initPkDate() {
    await resolveErrands(submitPk.url)
    const mustWait = pendingSubmissions().some(({ writtenAt }) => dayjs(writtenAt).isSame(dayjs(), 'day'))
    if (!dueLoad || mustWait || !page.onTop.value) return
    const isReload = dueLoad === 'reload'
    dueLoad = undefined
    try {
      await initPkDailyDate()
    } catch (error) {
      return console.error(error)
    }
    // While the settlement popup is open, don't reload: its button does so.
    if (!isReload || !season.settleRankData) await getPkData()
  }

  page.onShow(() => {
    // `initPkDate` first tries to submit all pending results, which can take a minute. The season is shown before that.
    dueLoad = pendingErrands(submitPk.url).length ? 'reload' : 'load'
    if (dueLoad === 'reload') void getPkData()
  })
  checkRegularly(initPkDate)

  return season
}
