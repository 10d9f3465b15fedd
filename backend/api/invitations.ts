import type { InvitationRank } from '@/api/parent'
import { Group } from '../group'
import { Refusal } from '../refusal'
import { today } from '../rules/ledger'
import { state } from '../state'

declare module '../state' {
  interface Parent {
    /** Who invited this parent, and on which local day. */
    inviterId?: number
    invitedOn?: string
  }
}

/** Who invited whom. */
export const invitations = new Group('/parent')

invitations.post<{ ancestorId: number }>('/addTemporaryUserRelation', ({ parent, body }) => {
  const inviter = state.parents.find(({ id }) => id === Number(body.ancestorId))
  if (!inviter || inviter === parent) throw new Refusal('推荐人不存在')
  if (parent.inviterId) throw new Refusal('您已有推荐人')
  parent.inviterId = inviter.id
  parent.invitedOn = today()
})

const LONGEST_RANKING = 100

invitations.get('/group/getInvitationRankingList', ({ parent, query }) => {
  const since = query.type === '0' ? today().slice(0, 'YYYY-MM'.length) : ''
  const invited = state.parents.filter(({ inviterId, invitedOn = '' }) => inviterId && invitedOn.startsWith(since))
  const ranking = state.parents
    .map(({ id, profile: { name, imagePath } }) => ({
      id,
      name,
      imagePath,
      num: invited.filter(({ inviterId }) => inviterId === id).length,
    }))
    .sort((one, other) => other.num - one.num)
    .map((row, index): InvitationRank => ({ ...row, panKing: index + 1 }))
  return [...ranking.filter(({ num }) => num).slice(0, LONGEST_RANKING), ranking.find(({ id }) => id === parent.id)]
})
