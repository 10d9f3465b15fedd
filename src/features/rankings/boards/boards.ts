import type { InvitationRank } from '@/api/parent'
import type { CityRankBoard, CityRankEntry, WordRankBoard, WordRankEntry } from '@/api/studyCentre'
import { getAvatarUrl as formatAvatar } from '@/shared/account/avatar'
import { NAMELESS } from '@/shared/account/name'
import { listIn, unwrap, type Loose, type MaybeWrapped } from '../replies'

/* Converts the server's three kinds of leaderboards into a `Board`, which `BoardScreen` shows. */

/** A person or a city on a leaderboard. Missing fields are not shown. */
export interface BoardEntry {
  name?: string
  count?: number
  /** The full address of the picture. */
  avatar?: string
  tag?: string
}

export interface Board {
  /** Best first. */
  ranked: BoardEntry[]
  /** What the podium shows in place of a missing entry. */
  vacant: BoardEntry
  /** The user's own place, shown at the foot of the screen. */
  own: BoardEntry & { rank?: number | string }
}

/* Words */

const toLearnerEntry = ({ userName, num, imagePath, lvName }: Partial<WordRankEntry>, nameless = NAMELESS): BoardEntry => ({
  name: userName || nameless,
  count: num,
  avatar: formatAvatar(imagePath),
  tag: lvName,
})

export const emptyWordBoard: Board = { ranked: [], vacant: toLearnerEntry({}, ''), own: toLearnerEntry({}, '') }

/** Returns undefined for a reply without a list. */
export function wordBoard(reply: Partial<WordRankBoard> | null): Board | undefined {
  if (!Array.isArray(reply?.wordNumStudyVOList)) return
  const rank = reply.sort === 0 ? '--' : reply.sort
  return {
    ...emptyWordBoard,
    ranked: reply.wordNumStudyVOList.map((entry) => toLearnerEntry(entry)),
    own: { ...toLearnerEntry(reply), rank },
  }
}

/* Invitations */

const toInviterEntry = ({ name, num, imagePath }: Loose<InvitationRank>, nameless: string): BoardEntry => ({
  name: name || nameless,
  count: num ?? 0,
  avatar: formatAvatar(imagePath),
})

export const emptyInvitationBoard: Board = { ranked: [], vacant: { count: 0 }, own: toInviterEntry({}, '') }

/** The last entry of the reply is the user's own. It does not belong to the ranking. */
export function invitationBoard(reply: MaybeWrapped<Loose<InvitationRank>[]>): Board {
  const entries = listIn(reply)
  const [ranking, own] = [entries.slice(0, -1), entries.at(-1)]
  if (!own) return emptyInvitationBoard
  const position = own.id ? ranking.findIndex(({ id }) => id === own.id) + 1 : 0
  return {
    ...emptyInvitationBoard,
    ranked: ranking.map((entry) => toInviterEntry(entry, '匿名用户')),
    own: { ...toInviterEntry(own, '我'), rank: own.panKing ?? (position || undefined) },
  }
}

/* Cities */

const toCityEntry = ({ regionName, totalWordCount }: Partial<CityRankEntry>, nameless = ''): BoardEntry => ({
  name: regionName || nameless,
  count: totalWordCount ?? 0,
})

const NAMELESS_CITY = '未命名城市'

export const emptyCityBoard: Board = { ranked: [], vacant: { count: 0 }, own: toCityEntry({}, NAMELESS_CITY) }

/** Returns undefined for a reply without cities. */
export function cityBoard(reply: MaybeWrapped<Partial<CityRankBoard>>): Board | undefined {
  const board = unwrap(reply) ?? {}
  const cities = listIn(board.wordStudyCityVOList)
  if (!cities.length) return
  return {
    ranked: cities.map((entry) => toCityEntry(entry)),
    vacant: {},
    own: { ...toCityEntry(board, NAMELESS_CITY), rank: board.sort || 0 },
  }
}
