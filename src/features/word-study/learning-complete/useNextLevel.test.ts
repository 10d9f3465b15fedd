/*
 * Mounts `useNextLevel` in a small Vue app and checks which words and position it stores and which
 * address it opens. `book` fills the `server` state that the mocked requests read, and
 * `dialogAfter` stores the current position, mounts the composable and runs the timers, so the
 * lookup and preload have been tried before a test taps. A test that needs another status or a
 * failing request must therefore set it before calling `dialogAfter`.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, markRaw } from 'vue'
import type { WordGroupSession, WordLevel } from '@/api/wordGroupRecord'
import { Page, pageKey } from '@/phone/pages'
import type { Route } from '@/phone/routes'
import { getStored, store } from '@/phone/storage'
import type { LevelIds } from '../levels'
import { useNextLevel } from './useNextLevel'

/**
 * `vi.mock` factories are moved above the imports, so the state they use has to be created with
 * `vi.hoisted`.
 */
const server = vi.hoisted(() => ({ levels: [] as WordLevel[], wordUp: vi.fn() }))

vi.mock('@/api/bookUnit', () => ({ updateUnitStudyNow: () => Promise.resolve() }))
vi.mock('@/api/wordGroupRecord', () => ({
  // Pages count from 1: page 1 is slice(0, 7), and page 2 is slice(7, 14), which holds only level
  // 8.
  findBookUnitWordGroup: ({ pageNum }: { pageNum: number }) => Promise.resolve({ list: server.levels.slice(7 * pageNum - 7, 7 * pageNum) }),
  wordUp: server.wordUp,
}))

const words = (groupId: number) => ({ groupId }) as WordGroupSession

/** Eight levels, the last one in a second unit. */
function book(status: number) {
  server.levels = Array.from({ length: 8 }, (_, index) => {
    const unitId = index < 7 ? 1 : 2
    return { groupId: index + 1, unitId, bookId: 5, uindex: unitId, rindex: index + 1, star: 0, isFinish: 0, status }
  })
}

async function dialogAfter(index: number, pageNum = 1, finished?: LevelIds) {
  // `index` counts from 1, so the level after it is `levels[index]`. Index 7 on page 1 leads to
  // `levels[7]`, which is level 8 from page 2.
  store('currentlevel', { bookid: 5, pageNum, index, pageTotal: 7 })
  const page = new Page({ path: 'p', title: '' } as Route, markRaw({}), 'p')
  // `nextBtn` gives up after loading if its page is not on top.
  page.onTop.value = true
  page.replace = vi.fn(() => Promise.resolve(undefined))
  let next!: ReturnType<typeof useNextLevel>
  createApp({ setup: () => ((next = useNextLevel(finished)), () => null) })
    .provide(pageKey, page)
    .mount(document.createElement('div'))
  await vi.runAllTimersAsync()
  return { next, page }
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(console, 'info').mockReturnValue()
  vi.spyOn(console, 'error').mockReturnValue()
  localStorage.clear()
  book(3)
  server.wordUp.mockReset().mockImplementation(({ groupId }: { groupId: number }) => Promise.resolve(words(groupId)))
})

test('a double tap opens the next level once, with its words, also on the next page of levels', async () => {
  const { next, page } = await dialogAfter(7)
  expect(getStored('wordrecall')).toEqual(words(8))
  await Promise.all([next.nextBtn(), next.nextBtn()])
  expect(getStored('currentlevel')).toMatchObject({ pageNum: 2, index: 1 })
  expect(getStored('isnext')).toBe(true)
  expect(page.replace).toHaveBeenCalledExactlyOnceWith('/pkg-study/analysis/index?bookId=5&groupId=8&unitId=2&level=2-8')
})

test('the unit test opens if it has to be passed before the next level', async () => {
  book(2)
  const { next, page } = await dialogAfter(7)
  // Not awaited, because the button pauses for 1000 ms before it opens the test, and the fake
  // timers have to run first.
  void next.nextBtn()
  await vi.runAllTimersAsync()
  expect(page.replace).toHaveBeenCalledExactlyOnceWith('/unit-test/index')
  expect(getStored('currentlevel')).toMatchObject({ pageNum: 1, index: 7 })
  expect(getStored('wordrecall')).toBeUndefined()
})

test('if the next level cannot be loaded, the page stays, and another tap tries again', async () => {
  // The preload on mounting uses up the first failure and the first tap the second. A failure
  // clears the remembered request, so the second tap sends a new one.
  server.wordUp.mockRejectedValueOnce(new Error('offline')).mockRejectedValueOnce(new Error('offline'))
  const { next, page } = await dialogAfter(1)
  await next.nextBtn()
  expect(page.replace).not.toHaveBeenCalled()
  expect(getStored('currentlevel')).toMatchObject({ index: 1 })
  await next.nextBtn()
  expect(page.replace).toHaveBeenCalledOnce()
  expect(getStored('wordrecall')).toEqual(words(2))
})

test('preloaded words do not overwrite those of the level that the child studies again', async () => {
  let arrive = (_session: WordGroupSession) => {}
  // Keeps the preload waiting until the test calls `arrive`, so that the answer comes after
  // preloading has been forbidden.
  server.wordUp.mockReturnValueOnce(new Promise((resolve) => (arrive = resolve)))
  const { next } = await dialogAfter(1)
  next.allowPreload(false)
  store('wordrecall', words(1))
  arrive(words(2))
  await vi.runAllTimersAsync()
  expect(getStored('wordrecall')).toEqual(words(1))
})

test('there is no next level after the last one, nor if the stored position belongs to another level', async () => {
  const { next } = await dialogAfter(1, 2)
  expect(next.nextLevel.value).toBeUndefined()
  const finished = [3, 4].map((groupId) => ({ bookId: '5', unitId: '1', groupId: String(groupId) }))
  // Index 3 is level 3. A finished level 3 matches it and leads to level 4, while a finished level
  // 4 does not match, so no next level is offered.
  const dialogs = [await dialogAfter(3, 1, finished[0]), await dialogAfter(3, 1, finished[1])]
  expect(dialogs.map((dialog) => dialog.next.nextLevel.value?.groupId)).toEqual([4, undefined])
})
