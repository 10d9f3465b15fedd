/*
 * Drives a simulated page through being hidden, handed in and ended, and checks which requests go
 * out and what stays in the journal at `PLACE`. The mocked `sendErrand` logs each request in
 * `sent` and leaves it open until the test settles it through `answer`. The order of calls
 * therefore matters: a step taken before `answer` happens while the previous request is still on
 * its way. Storage, Pinia and the log are reset before each test.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { sendErrand, type Errand, type ErrandRequest } from '@/api/errand'
import { refusalOf } from '@/http/messages'
import { screen } from '@/phone/screen'
import { store } from '@/phone/storage'
import { onShownPage } from '@/phone/testing'
import { useHalfDone } from './halfDone'
import { leftAt, placeOf } from './journal'
import { sendOpen } from './outcomes'
import { useHandIn } from './useHandIn'

vi.mock('@/api/errand')

const PLACE = placeOf({ url: '/save' }, 7)
const requestOf = (data: object) => ({ url: '/finish', data })
const finish = Object.assign((data: object) => sendErrand(requestOf(data)), { url: '/finish', requestOf }) as Errand<object, unknown>

/** What has reached the server, and how the latest is answered. */
const sent: unknown[] = []
/**
 * Both belong to the latest request only, as each call of the mock overwrites them. A test that
 * answers an older request must keep its `resolve` beforehand.
 */
let resolve: (answer: unknown) => void
let reject: (failure: object) => void

const LOST = { errMsg: 'request:fail' }
const REFUSED = refusalOf({})
/**
 * Lets pending promise callbacks run first. Under fake timers this would never resolve by itself,
 * so that test advances the clock instead.
 */
const settled = () => new Promise((done) => setTimeout(done))
async function answer(failure?: object) {
  if (failure) reject(failure)
  else resolve(null)
  await settled()
}

/** A page on which `steps` are done, and then handed in. */
function visit() {
  const work = { steps: 0 }
  const halfDone = { place: PLACE, state: () => work.steps }
  const { page, handIn } = onShownPage(() => ({ handIn: useHandIn(finish, '提交', { halfDone }) }))
  function hide(steps: number) {
    work.steps = steps
    page.events.emit('hide')
  }
  return { page, handIn, hide }
}

beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
  sent.length = 0
  // Saves are logged by their data and other requests by their url, so `[1, '/finish']` means that
  // step 1 was saved and the work then handed in.
  vi.mocked(sendErrand).mockImplementation(({ url, data }: ErrandRequest) => {
    sent.push(url === '/save' ? data : url)
    return new Promise((...ways) => ([resolve, reject] = ways))
  })
})
afterEach(() => void vi.useRealTimers())

test('newer work waits for the older that is on its way, and goes again until it has arrived, without a word', async () => {
  const { hide } = visit()
  hide(1)
  hide(2)
  hide(3)
  // 2 never goes out: 3 replaces it while 1 is unanswered.
  expect(sent).toEqual([1])
  await answer()
  expect(sent).toEqual([1, 3])
  await answer(LOST)
  await answer(LOST)
  expect(leftAt(PLACE)).toBe(3)

  sendOpen()
  await answer()
  expect([sent.at(-1), leftAt(PLACE), screen.toast]).toEqual([3, undefined, undefined])
})

test('finished work follows what is on its way; a new round waits until it has counted', async () => {
  const { page, handIn, hide } = visit()
  hide(1)
  void handIn.finish(() => ({}))
  await settled()
  expect(sent).toEqual([1])
  await answer()
  await answer(LOST)
  page.end()
  expect([sent, leftAt(PLACE)]).toEqual([[1, '/finish'], undefined])

  const next = visit()
  next.hide(2)
  sendOpen()
  await settled()
  // The second '/finish' repeats the one whose reply was lost. The 2 of the new round is held back
  // until that is answered.
  expect(sent).toEqual([1, '/finish', '/finish'])
  await answer()
  next.page.end()
  expect(sent.at(-1)).toBe(2)
  await answer()
})

test('a save on a dead connection does not hold up finished work, and is followed by the last one', async () => {
  vi.useFakeTimers()
  const { page, handIn, hide } = visit()
  hide(1)
  // Handing in replaces `resolve`, so the one for the save of 1 is kept here.
  const arriveLate = resolve
  void handIn.finish(() => ({}))
  await vi.advanceTimersByTimeAsync(3000)
  expect(sent).toEqual([1, '/finish'])
  resolve(null)
  await vi.advanceTimersByTimeAsync(0)
  hide(2)
  page.end()
  arriveLate(null)
  await vi.advanceTimersByTimeAsync(0)
  expect(sent).toEqual([1, '/finish', 2])
  resolve(null)
  await vi.advanceTimersByTimeAsync(0)
})

test('refused work is half-done again, also when nobody is there to see it', async () => {
  const { page, handIn, hide } = visit()
  hide(4)
  await answer()
  void handIn.finish(() => ({}))
  await settled()
  page.end()
  expect(leftAt(PLACE)).toBe(undefined)
  await answer(REFUSED)
  expect(leftAt(PLACE)).toBe(4)
})

test('a page that outlives the login of its parent keeps nothing for the next one', () => {
  // The worker is read when the page is set up, so user 1 must be stored before it opens.
  store('user', { id: 1 })
  const { page } = onShownPage(() => ({ half: useHalfDone({ place: PLACE, state: () => 'mine' }) }))
  store('user', { id: 2 })
  page.end()
  expect(leftAt(PLACE)).toBe(undefined)
})

test('what has arrived is sent once, however often the page is left', async () => {
  const { hide } = visit()
  hide(1)
  await answer()
  // After the answer `arrived` is '1', so `keep` skips an equal state and there is nothing to
  // send.
  for (let time = 0; time < 3; time++) {
    hide(1)
    await settled()
  }
  expect(sent).toEqual([1])
})
