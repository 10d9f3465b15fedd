/*
 * Stores the members of the first past team in the app, since the page gets no query.
 */
import type { PastTeam } from '../../src/api/group'
import type { Paged } from '../../src/api/records'
import type { Visits } from '../visit'

export const visits: Visits = {
  'pkg-extra/team/members': async ({ app, ask }) => {
    const { list } = await ask<Paged<PastTeam>>('/parent/group/getHistoryTeamInfo')
    await app.store({ TEAM_MEMBER_LIST: list[0]!.memberList })
  },
}
