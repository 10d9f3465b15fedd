/*
 * Accepts an invitation from another parent and lists a parent's invitations and the ranking of
 * inviters. The query's type picks the variant, and the team rules do the work.
 */
import { EndpointGroup, paged } from '../endpointGroup'
import { acceptInvitation } from '../rules/team/invitations'
import { invitationRanking, invitationRecordsOf } from '../rules/team/referrals'

/** Invitations of other parents to the app. */
export const invitations = new EndpointGroup('/parent')

invitations.post<{ ancestorId: number; descendantId: number }>('/addTemporaryUserRelation', ({ parent, body }) =>
  acceptInvitation(parent, body),
)

invitations.get('/group/getInvitationRecord', ({ parent, query }) =>
  paged(invitationRecordsOf(parent, query.type === '1' ? 'pending' : 'received'), query),
)

// "0" limits the ranking to the month. Without a type it covers the whole time.
invitations.get('/group/getInvitationRankingList', ({ parent, query }) => invitationRanking(parent, query.type === '0' ? 'month' : 'ever'))
