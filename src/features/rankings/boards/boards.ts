import type { InvitationRank } from '@/api/parent'
import type { CityRankBoard, CityRankEntry, WordRankBoard, WordRankEntry } from '@/api/studyCentre'
import { getAvatarUrl as formatAvatar } from '@/shared/account/avatar'
import { NAMELESS } from '@/shared/account/name'
import { listIn, unwrap, type Loose, type MaybeWrapped } from '../replies'

/* Each board's reply, turned into what the one screen shows. */

/** Somebody or some city on a board. What is missing is not shown. */
export interface Place {
  name?: string
  count?: number
  /** A finished address. */
  avatar?: string
  tag?: string
}

export interface Board {
  /** Best first; the rank is the position. */
  ranked: Place[]
  /** What a card of the podium shows while nobody stands on it. */
  vacant: Place
  own: Place & { rank?: number | string }
}

/* Words */

const learner = ({ userName, num, imagePath, lvName }: Partial<WordRankEntry>, nameless = NAMELESS): Place => ({
  name: userName || nameless,
  count: num,
  avatar: formatAvatar(imagePath),
  tag: lvName,
})

export const noLearners: Board = { ranked: [], vacant: learner({}, ''), own: learner({}, '') }

/** Nothing for a reply without its list. */
export function wordBoard(reply: Partial<WordRankBoard> | null): Board | undefined {
  if (!Array.isArray(reply?.wordNumStudyVOList)) return
  const rank = reply.sort === 0 ? '--' : reply.sort
  return { ...noLearners, ranked: reply.wordNumStudyVOList.map((entry) => learner(entry)), own: { ...learner(reply), rank } }
}

/* Invitations */

const inviter = ({ name, num, imagePath }: Loose<InvitationRank>, nameless: string): Place => ({
  name: name || nameless,
  count: num ?? 0,
  avatar: formatAvatar(imagePath),
})

export const noInviters: Board = { ranked: [], vacant: { count: 0 }, own: inviter({}, '') }

/** The last entry is the viewer's own, and no part of the ranking. */
export function invitationBoard(reply: MaybeWrapped<Loose<InvitationRank>[]>): Board {
  const entries = listIn(reply)
  const [ranking, own] = [entries.slice(0, -1), entries.at(-1)]
  if (!own) return noInviters
  const position = own.id ? ranking.findIndex(({ id }) => id === own.id) + 1 : 0
  return {
    ...noInviters,
    ranked: ranking.map((entry) => inviter(entry, '匿名用户')),
    own: { ...inviter(own, '我'), rank: own.panKing ?? (position || undefined) },
  }
}

/* Cities */

const city = ({ regionName, totalWordCount }: Partial<CityRankEntry>, nameless = ''): Place => ({
  name: regionName || nameless,
  count: totalWordCount ?? 0,
})

const NAMELESS_CITY = '未命名城市'

export const noCities: Board = { ranked: [], vacant: { count: 0 }, own: city({}, NAMELESS_CITY) }

/** Nothing for a reply without cities. */
export function cityBoard(reply: MaybeWrapped<Partial<CityRankBoard>>): Board | undefined {
  const board = unwrap(reply) ?? {}
  const cities = listIn(board.wordStudyCityVOList)
  if (!cities.length) return
  return { ranked: cities.map((entry) => city(entry)), vacant: {}, own: { ...city(board, NAMELESS_CITY), rank: board.sort || 0 } }
}
