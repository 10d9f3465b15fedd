import type { PkSubmitRequest } from '@/api/pk'
import { Group } from '../group'
import { callOffLostBattles, detailOf, submitBattle } from '../rules/battle/battles'
import { rankingOn } from '../rules/battle/ranking'
import { homeOf, seasonOn, seasonRecordOf, settleSeason } from '../rules/battle/seasons'
import { addDays, today } from '../rules/ledger'
import { BATTLE, clearMistakes, mistakesOf } from '../rules/mistakes'

export const pk = new Group('/pk')

// The day's quick battles are counted from the records, so there is nothing to reset but battles that were lost on the way.
pk.get('/initPkDailyDate', ({ parent }) => callOffLostBattles(parent))
pk.get('/getUserPkHomepageData', ({ parent }) => homeOf(parent))
pk.once('/settleRank', ({ parent, query }) => settleSeason(parent, Number(query.seasonId)))
pk.get('/getPkUserRecord', ({ parent, query }) => seasonRecordOf(parent, Number(query.seasonId) || seasonOn()))
pk.get('/getDailyRank', ({ parent, query }) => rankingOn(addDays(today(), query.type === '2' ? -1 : 0), parent))

pk.once<PkSubmitRequest>('/submit', ({ parent, body }) => submitBattle(parent, body))
// A shared result is for anybody to see.
pk.guest.get('/getRoomBattleDetail', ({ query }) => detailOf(query.roomNo))

pk.get('/getPkUserWordMistake', ({ parent, query }) => mistakesOf(parent, BATTLE, query))
pk.once('/clearPkUserWordMistake', ({ parent, body }) => clearMistakes(parent, BATTLE, body))
