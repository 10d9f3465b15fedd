/*
 * Runs `useSeason` on a shown page against a small fake server, and checks the order of its
 * requests. `serve` answers from the state in `server`, which a test can change midway, for
 * example from a lost report to one that counts. `takeRequests` empties the log, so each
 * expectation covers only what happened since the previous one. The clock is faked, and an
 * `online` event makes the page try its pending work again.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { submitPk, type PkSubmitRequest } from '@/api/pk'
import { ACCEPT_KEY_HEADER } from '@/http/idempotency'
import { request } from '@/phone/request'
import { onShownPage } from '@/phone/testing'
import { addErrand, entryFieldsOf } from '@/shared/errands/journal'
import { useSeason } from './useSeason'

vi.mock('@/phone/request')
vi.mock('@/phone/screen')

const HOME = '/pk/getUserPkHomepageData'
const DAY = '/pk/initPkDailyDate'
const REPORT = '/pk/submit'

const header = { [ACCEPT_KEY_HEADER]: '1' }
/**
 * A lost report throws and so stays pending. The other two outcomes are both answers, and either
 * one ends the wait.
 */
const server = { requests: [] as string[], season: 1 as number | null, report: 'lost' as 'lost' | 'counts' | 'refused' }

async function serve(url: string) {
  const [path = ''] = url.split('?')
  if (path.startsWith('/pk/')) server.requests.push(path)
  // After the settlement the learner's season equals `seasonIdNow`, so a later load finds nothing
  // to settle.
  if (path === '/pk/settleRank') server.season = 2
  if (path === REPORT && server.report === 'lost') throw { errMsg: 'request:fail' }
  if (path === REPORT && server.report === 'refused') return { code: 500, msg: '本局对战已取消' }
  return { code: 200, data: path === HOME ? { seasonId: server.season, seasonIdNow: 2 } : {} }
}

/** Opens the battle home, by default with the result of a battle that could not be submitted. */
async function visit(hasPendingResult = true) {
  if (hasPendingResult) addErrand({ ...entryFieldsOf(submitPk, { roomNo: '5' } as PkSubmitRequest), name: '对战成绩提交' })
  const made = onShownPage(() => ({ season: useSeason() }))
  await vi.advanceTimersByTimeAsync(10_000)
  return made
}

/** Returns the requests since the previous call, without repetitions. */
const takeRequests = () => server.requests.splice(0).filter((path, index, all) => path !== all[index - 1])

beforeEach(() => {
  vi.useFakeTimers()
  vi.resetAllMocks()
  vi.spyOn(console, 'error').mockReturnValue()
  localStorage.clear()
  setActivePinia(createPinia())
  Object.assign(server, { requests: [], season: 2, report: 'lost' })
  vi.mocked(request).mockImplementation(async ({ url }) => ({ statusCode: 200, header, data: await serve(url) }))
})

test.each(['counts', 'refused'] as const)(
  'the season shows at once, but the day is set up only after a pending result was sent (answer: %s)',
  async (outcome) => {
    await visit()
    expect(takeRequests()).toEqual([HOME, REPORT])
    server.report = outcome
    dispatchEvent(new Event('online'))
    await vi.advanceTimersByTimeAsync(0)
    // The season is loaded a second time, because the figures from the first load lacked the
    // pending battle.
    expect(takeRequests()).toEqual([REPORT, DAY, HOME])
    dispatchEvent(new Event('online'))
    await vi.advanceTimersByTimeAsync(0)
    // `dueLoad` was cleared by the previous run and no result is pending any more, so another
    // check requests nothing.
    expect(takeRequests()).toEqual([])
  },
)

// In the second row, the ten seconds within `visit` pass midnight. The result then belongs to
// yesterday, and the day is set up without the wait of three minutes.
test.each([
  ['for three minutes', '2026-03-05T12:00:00', 3 * 60_000],
  ['not once the date has changed', '2026-03-05T23:59:58', 0],
])('a result that can not be submitted delays the day %s', async (_, sentAt, wait) => {
  vi.setSystemTime(new Date(sentAt))
  await visit()
  if (wait) {
    expect(takeRequests()).toEqual([HOME, REPORT])
    await vi.advanceTimersByTimeAsync(wait)
  }
  // Only the last two requests are compared, which leaves open how often the report was tried
  // before them.
  expect(takeRequests().slice(-2)).toEqual([DAY, HOME])
})

test('an old pending result does not delay the season, and is sent before the previous season is settled', async () => {
  Object.assign(server, { season: 1, report: 'counts' })
  let answer = () => {}
  const isAnswered = new Promise<void>((resolve) => (answer = resolve))
  vi.mocked(request).mockImplementation(async ({ url }) => {
    // The report is held back before `serve` can log it, so it is missing from the requests until
    // `answer` is called.
    if (url === REPORT) await isAnswered
    return { statusCode: 200, header, data: await serve(url) }
  })
  addErrand({ ...entryFieldsOf(submitPk, { roomNo: '5' } as PkSubmitRequest), name: '对战成绩提交' })
  // After four minutes `pendingSubmissions` no longer counts this result, as its limit is three.
  // Until the report is answered, only `dueLoad` holds back the settlement.
  await vi.advanceTimersByTimeAsync(4 * 60_000)
  await visit(false)
  expect(takeRequests()).toEqual([HOME])
  answer()
  await vi.advanceTimersByTimeAsync(0)
  expect(takeRequests()).toEqual([REPORT, DAY, HOME, '/pk/settleRank'])
})

test.each([2, null])('without a pending result the day is set up first; in the season %s, there is nothing to settle', async (season) => {
  server.season = season
  await visit(false)
  // With nothing pending, `dueLoad` is "load": the season is requested once, after the day,
  // instead of both before and after it.
  expect(takeRequests()).toEqual([DAY, HOME])
})

test('the previous season is settled after its last result was submitted', async () => {
  server.season = 1
  const { season } = await visit()
  expect(takeRequests()).toEqual([HOME, REPORT])
  // The first load has already found season 1 to be over, but the popup must stay closed while the
  // last result is pending.
  expect(season.settleRankData).toBeUndefined()
  server.report = 'counts'
  dispatchEvent(new Event('online'))
  await vi.advanceTimersByTimeAsync(0)
  expect(takeRequests()).toEqual([REPORT, DAY, HOME, '/pk/settleRank'])
  expect(season.settleRankData).toBeDefined()
})
