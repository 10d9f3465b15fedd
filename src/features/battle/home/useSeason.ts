import { shallowReactive } from 'vue'
import { getUserPkHomepageData, initPkDailyDate, settleRank, type PkHomepageData, type PkSettlement } from '@/api/pk'

/** The learner's standing, and the settlement of a season that is over. The user has been told of a failure; it changes nothing here. */
export function useSeason() {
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
      if (seasonId === seasonIdNow) return
      season.settleRankData ??= {}
      const settlement = await settleRank(seasonId)
      // The new season may have been opened meanwhile.
      if (season.settleRankData) season.settleRankData = { ...settlement }
    } catch (error) {
      console.error(error)
    }
  }

  return season
}
