/*
 * Drives `startMatching` on a test page with fake sockets and a fake clock, and checks where the
 * page goes, what it sends and whether its connection stays open. `openMatchPage` takes `server`
 * when the page becomes ready. A test in which a later socket appears must therefore call
 * `latestSocket` again.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { selectBookStudy, type CurrentBook } from '@/api/bookUnit'
import { session } from '@/http/session'
import { removeStored } from '@/phone/storage'
import { usePkStore } from '@/store/pk'
import { advanceTime, createTestPage, FakeSocket, latestSocket, setUpBattleTest } from '../socket/testing'
import { startMatching } from './matching'

vi.mock('@/api/bookUnit')

beforeEach(setUpBattleTest)

const GAME = '/pk/game?pkModal=quick'
const MATCH = { opponent: { id: 9 }, roomNo: '5', questions: [] }

function openMatchPage() {
  const { page, went } = createTestPage<{ model?: string }>('pk/match?model=2')
  const matching = startMatching(page)
  page.becomeReady(null, null)
  return { page, went, ...matching, server: latestSocket() }
}

// Player 1 is shown once although listed twice, and in the last row neither player 4 nor the
// opponent 9 is among the three shown. The waits grow in steps of 1500 ms.
test.each([
  [[], 700, [9]],
  [[1], 2200, [1, 9]],
  [[1, 2, 1, 3, 4], 3700, [1, 2, 3]],
])('while the players %j wait, the game opens %i ms after the match and keeps the connection', async (ids, wait, shown) => {
  const { page, went, displayPlayers, server } = openMatchPage()
  server.open()
  server.sendToApp(
    3002,
    ids.map((id) => ({ id })),
  )
  await advanceTime(1000)
  server.sendToApp(3003, MATCH)
  // The game must still be closed one millisecond before the wait is over, and open with the next
  // one.
  await advanceTime(wait - 1)
  expect([went, displayPlayers.map(({ id }) => id)]).toEqual([[], shown])
  await advanceTime(1)
  page.end()
  expect([went, server.codes, server.isClosed, usePkStore().matchData]).toEqual([[GAME], [3000], false, MATCH])
})

test('the match is requested once, when the first connection opens', async () => {
  openMatchPage()
  const sent = []
  // The first socket drops before it ever opened, so the request goes out on the second. That one
  // drops after sending it, and the third must stay silent.
  for (let drops = 0; drops < 2; drops++) {
    latestSocket().drop()
    await advanceTime(3000)
    latestSocket().open()
    sent.push(latestSocket().codes)
  }
  expect(sent).toEqual([[3000], []])
})

test.each([
  [undefined, '{"code":3001,"mode":1,"bookId":41,"userId":7,"gradeId":3}'],
  [MATCH, '{"code":3008,"mode":1,"bookId":41,"userId":7,"gradeId":3,"toId":9,"toRole":"user","roomNo":"5"}'],
])('going back cancels (match: %j)', async (match, frame) => {
  const { page, went, goback, server } = openMatchPage()
  server.open()
  if (match) server.sendToApp(3003, match)
  // The second call sends the cancelling frame again, but the page goes back only once.
  goback()
  goback()
  await advanceTime(5000)
  page.end()
  expect([went, server.sent.slice(1), server.isClosed]).toEqual([['back'], [frame, frame], true])
})

test('ten seconds in another app end the search, even if a match was found shortly before', async () => {
  const { page, went, server } = openMatchPage()
  server.open()
  page.events.emit('hide')
  // The two absences last 18.5 seconds together when the match arrives, but neither has reached
  // ten: returning starts the count afresh. The limit passes during the last five seconds, and the
  // match found is cancelled.
  await advanceTime(9000)
  page.events.emit('show')
  page.events.emit('hide')
  await advanceTime(9500)
  server.sendToApp(3003, MATCH)
  await advanceTime(5000)
  // The connection is closed while the page is still hidden, but it goes back only when it is
  // shown again.
  expect([went, server.codes, server.isClosed, usePkStore().pkWs]).toEqual([[], [3000, 3008], true, null])
  page.events.emit('show')
  expect(went).toEqual(['back'])
})

test('on a new phone the search waits until the current book has loaded, and can be retried', async () => {
  removeStored('booklist')
  session.token = () => 'of a new phone'
  // Only the first load fails. No socket may exist then, and `search` has to load the book again
  // before it connects.
  vi.mocked(selectBookStudy).mockRejectedValueOnce({ errMsg: 'request:fail' })
  const { book, search } = openMatchPage()
  await advanceTime(0)
  expect([FakeSocket.all, book.state]).toEqual([[], 'failed'])
  vi.mocked(selectBookStudy).mockResolvedValue({ bookId: 41, subjectId: 401 } as CurrentBook)
  await search()
  expect(latestSocket().url).toMatch(/&bookId=41$/)
})

test('a navigation flag stored by an earlier run of the app does not open the game', async () => {
  usePkStore().setNavigatingToGame(true)
  const { went, server } = openMatchPage()
  // A waiting player is announced but no match, so only the stored flag could open the game here.
  server.sendToApp(3002, [{ id: 1 }])
  await advanceTime(5000)
  expect(went).toEqual([])
})
