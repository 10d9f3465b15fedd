import { shallowReactive } from 'vue'
import { getUserPkHomepageData, initPkDailyDate, settleRank, type PkHomepageData, type PkSettlement } from '@/api/pk'
import { isRefusal } from '@/http/messages'
import { useErrand } from '@/shared/errands/useErrand'

/** The learner's standing, and the settlement of a season that is over. The user has been told of a failure; it changes nothing here. */
export function useSeason() {
  const settlement = useErrand(settleRank, '赛季结算')
  /** Whose figures the learner has not seen; the server may be done with it. */
  let unseen: number | undefined

  const season = shallowReactive({
    pkData: {} as Partial<PkHomepageData>,
    /** There while its pop-up is open; empty until the figures have come. */
    settleRankData: undefined as Partial<PkSettlement> | undefined,
    initPkDate: () => initPkDailyDate().then(getPkData, console.error),
    getPkData,
  })

  async function getPkData() {
    season.settleRankData = undefined
    try {
      const pkData = await getUserPkHomepageData()
      const { seasonId, seasonIdNow } = pkData
      season.pkData = pkData
      if (seasonId !== seasonIdNow) unseen = seasonId
      if (unseen === undefined) return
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

  return season
}
