import dayjs from 'dayjs'
import { shallowReactive } from 'vue'
import { getUserPkHomepageData, initPkDailyDate, settleRank, submitPk, type PkHomepageData, type PkSettlement } from '@/api/pk'
import { usePage } from '@/phone/pages'
import { pendingErrands } from '@/shared/errands/journal'
import { checkRegularly } from '@/shared/errands/onResolved'
import { resolveErrands } from '@/shared/errands/outcomes'
import { useErrand } from '@/shared/errands/useErrand'

/** How long `useSeason` waits for a battle's result to be submitted, before it goes on without that result. */
const MAX_SUBMISSION_WAIT = 3 * 60_000

/** Returns the recent battles whose results the server may lack. */
const pendingSubmissions = () => pendingErrands(submitPk.url).filter(({ writtenAt }) => Date.now() - writtenAt < MAX_SUBMISSION_WAIT)

/** Loads the learner's figures in the current season, and settles the previous season when it is over. */
export function useSeason() {
  const page = usePage()
  const settlement = useErrand(settleRank, '赛季结算')
  /**
   * The id of the previous season, until its final figures have been loaded. Kept for a retry: after the server has settled the season,
   * it doesn't send this id again.
   */
  let unseenSeasonId: number | undefined
  /**
   * What `initPkDate` has still to do. "load": load the season. "reload": load it again, because the figures on the screen lack a battle
   * whose result was pending.
   */
  let dueLoad: 'load' | 'reload' | undefined

  const season = shallowReactive({
    pkData: {} as Partial<PkHomepageData>,
    /** The final figures of the previous season. Undefined while their popup is closed, and an empty record while they are loading. */
    settleRankData: undefined as Partial<PkSettlement> | undefined,
    getPkData,
  })

  async function getPkData() {
    season.settleRankData = undefined
    try {
      const pkData = await getUserPkHomepageData()
      const { seasonId, seasonIdNow } = pkData
      season.pkData = pkData
      // A learner who has never battled may have no season yet: there is nothing to settle.
      if (seasonId && seasonId !== seasonIdNow) unseenSeasonId = seasonId
      // Settle the season only when no result is pending: its final figures must include the last battle.
      if (unseenSeasonId === undefined || dueLoad || pendingSubmissions().length) return
      season.settleRankData ??= {}
      const figures = await settlement.send({ seasonId: unseenSeasonId })
      unseenSeasonId = undefined
      // The learner may have closed the popup meanwhile.
      if (season.settleRankData) season.settleRankData = { ...figures }
    } catch (error) {
      // The settlement was refused, or can't be sent again.
      if (!pendingErrands(settleRank.url).length) unseenSeasonId = undefined
      console.error(error)
    }
  }

  /**
   * Makes the server prepare today's battles, and loads the season. Pending results are submitted first, because the server then cancels
   * battles without a result. If a result of today can't be submitted, this waits for it up to `MAX_SUBMISSION_WAIT`. It doesn't wait
   * for a result of yesterday: there are no quick battles today until the server has prepared them.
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
    // Don't reload while the popup of the previous season is open: that would close it. Its button reloads the season.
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
