/*
 * Checks how the server's replies for words, invitations and cities become the board that the
 * screen shows. Small hand-made replies go through wordBoard, invitationBoard and cityBoard, and
 * the tests look mostly at the edges: a rank that is zero or absent, missing names, a wrapped
 * reply and a reply without entries.
 */
import { describe, expect, test } from 'vitest'
import { getAvatarUrl } from '@/shared/account/avatar'
import { cityBoard, emptyInvitationBoard, invitationBoard, wordBoard } from './boards'

describe('words', () => {
  // Only the number 0 turns into dashes. A missing rank stays undefined.
  test.each([
    [0, '--'],
    [12, 12],
    [undefined, undefined],
  ])("the user's rank %s shows as %s", (sort, rank) => {
    expect(wordBoard({ wordNumStudyVOList: [], sort })?.own.rank).toBe(rank)
  })

  test('a missing name has a placeholder in the ranking, but not on an empty place of the podium', () => {
    const { ranked, vacant } = wordBoard({ wordNumStudyVOList: [{ userName: '', num: 3, imagePath: '', lvName: '' }] })!
    expect([ranked[0]?.name, vacant.name]).toEqual(['用户', ''])
  })

  // What counts is whether the list exists: an empty one still gives a board, as in the rank test
  // above.
  test.each([null, { sort: 3 }])('the reply %j gives no board', (reply) => expect(wordBoard(reply)).toBeUndefined())
})

describe('invitations', () => {
  const ranking = [7, 9, 8, 6, 9].map((id) => ({ id, name: `家长${id}`, num: id }))

  // A rank from the server wins, even 0. With null, the rank is the user's first position in the
  // ranking: id 9 is at index 1, so 2. Id 1 is not found, which gives 0 and then undefined.
  test.each([
    [{ id: 9, panKing: 7 }, 7],
    [{ id: 9, panKing: 0 }, 0],
    [{ id: 9, panKing: null }, 2],
    [{ id: 1, panKing: null }, undefined],
  ])("the user's entry %j gives the rank %s", (own, rank) => {
    expect(invitationBoard([...ranking, own]).own.rank).toBe(rank)
  })

  test('the last entry is not ranked, even in a short reply, and missing fields are filled in', () => {
    // Of the two entries, `{}` is last and so becomes the user's own. Only the first one is
    // ranked.
    const { ranked, own } = invitationBoard({ data: [{ name: '' }, {}] })
    expect(ranked).toEqual([{ name: '匿名用户', count: 0, avatar: getAvatarUrl() }])
    expect(own).toMatchObject({ name: '我', count: 0, rank: undefined })
  })

  // `toBe` demands the very same object, not a copy.
  test('a period without entries gives the empty board', () => expect(invitationBoard([])).toBe(emptyInvitationBoard))
})

describe('cities', () => {
  test('a user without a city has the rank 0, and an empty place of the podium shows nothing', () => {
    // A ranked city keeps its empty name. Only the user's own city gets the placeholder.
    expect(cityBoard({ data: { wordStudyCityVOList: [{ regionName: '', totalWordCount: 5, sort: 1 }] } })).toEqual({
      ranked: [{ name: '', count: 5 }],
      vacant: {},
      own: { rank: 0, name: '未命名城市', count: 0 },
    })
  })

  test('a reply without cities gives no board', () => expect(cityBoard({ wordStudyCityVOList: [], regionName: '杭州市' })).toBeUndefined())
})
