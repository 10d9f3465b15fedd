/*
 * Passes requests about invited parents and their teams to the referral and team rules, always on
 * behalf of the signed-in parent. The lists of referred members and past teams are paged; the
 * current team is returned whole.
 */
import type { PageQuery } from '@/api/records'
import { EndpointGroup, paged } from '../endpointGroup'
import { memberHoursOf, referredMembersOf, statisticsOf } from '../rules/team/referrals'
import { currentTeamOf, pastTeamsOf, takeTeamMessage } from '../rules/team/teams'

/** The parents whom a parent has invited, and the teams that they form. */
export const team = new EndpointGroup('/parent')

team.get('/group/getDataStatistics', ({ parent }) => statisticsOf(parent))
// Type 1 asks for the indirect members; any other value gives the direct ones.
team.post<{ type: number } & PageQuery>('/group/getTeamData', ({ parent, body }) =>
  paged(referredMembersOf(parent, Number(body.type) === 1 ? 'indirect' : 'direct'), body),
)
team.get('/goods/getClassHourNum', ({ parent, query }) => memberHoursOf(parent, query.parentId))

team.get('/group/getTeamInfo', ({ parent }) => currentTeamOf(parent))
team.get('/group/getHistoryTeamInfo', ({ parent, query }) => paged(pastTeamsOf(parent), query))
// Reading takes the message: a second call returns null.
team.get('/group/getTeamMessage', ({ parent }) => takeTeamMessage(parent))
