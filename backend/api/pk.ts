import type { PkSubmitRequest } from '@/api/pk'
import { EndpointGroup } from '../endpointGroup'
import { callOffAbandonedBattles, detailOf, submitBattle } from '../rules/battle/battles'
import { rankingOn } from '../rules/battle/ranking'
import { homeOf, seasonOn, seasonRecordOf, settleSeason } from '../rules/battle/seasons'
import { addDays, today } from '../rules/ledger'
import { BATTLE_NOTEBOOK, clearMistakes, mistakesOf } from '../rules/mistakes'

export const pk = new EndpointGroup('/pk')

// The app calls this to reset the day's number of quick battles. There is nothing to reset, as the server counts the stored battles. It
// only calls off those that were never finished.
pk.get('/initPkDailyDate', ({ parent }) => callOffAbandonedBattles(parent))
pk.get('/getUserPkHomepageData', ({ parent }) => homeOf(parent))
pk.postOnce('/settleRank', ({ parent, query }) => settleSeason(parent, Number(query.seasonId)))
pk.get('/getPkUserRecord', ({ parent, query }) => seasonRecordOf(parent, Number(query.seasonId) || seasonOn()))
pk.get('/getDailyRank', ({ parent, query }) => rankingOn(addDays(today(), query.type === '2' ? -1 : 0), parent))

pk.postOnce<PkSubmitRequest>('/submit', ({ parent, body }) => submitBattle(parent, body))
// For guests, too: the app shares links to results.
pk.guest.get('/getRoomBattleDetail', ({ query }) => detailOf(query.roomNo))

pk.get('/getPkUserWordMistake', ({ parent, query }) => mistakesOf(parent, BATTLE_NOTEBOOK, query))
pk.postOnce('/clearPkUserWordMistake', ({ parent, body }) => clearMistakes(parent, BATTLE_NOTEBOOK, body))
