import { Group, paged } from '../group'
import { acceptInvitation } from '../rules/team/invitations'
import { invitationRanking, invitationRecordsOf } from '../rules/team/referrals'

/** Who invited whom. */
export const invitations = new Group('/parent')

invitations.post<{ ancestorId: number; descendantId: number }>('/addTemporaryUserRelation', ({ parent, body }) =>
  acceptInvitation(parent, body),
)

invitations.get('/group/getInvitationRecord', ({ parent, query }) =>
  paged(invitationRecordsOf(parent, query.type === '1' ? 'pending' : 'received'), query),
)

invitations.get('/group/getInvitationRankingList', ({ parent, query }) => invitationRanking(parent, query.type === '0' ? 'month' : 'ever'))
