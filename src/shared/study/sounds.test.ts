/*
 * Runs `useSounds` on a page with fake players and fake timers, to check when clips start, pause
 * and stop and how `play` resolves. `scene` builds the page and collects the results of `play` in
 * `ends`, while each new player adds itself to `players`, in the order of creation. The tests emit
 * player events, move the time or hide the page, and then compare these lists.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { markRaw } from 'vue'
import { Emitter } from '@/phone/emitter'
import { Page } from '@/phone/pages'
import type { Route } from '@/phone/routes'
import { runOnPage } from '@/phone/testing'
import { useSounds, type ClipEnd, type SoundsOptions } from './sounds'

interface FakePlayer {
  src: string
  state: 'new' | 'playing' | 'paused' | 'gone'
  events: Emitter<{ ended: () => void; error: (error: { errMsg: string }) => void; timeUpdate: (seconds: number) => void }>
}
/**
 * Hoisted because the mock below, which is moved above the imports, uses it.
 */
const players = vi.hoisted(() => [] as FakePlayer[])

vi.mock('@/phone/audio', () => ({
  AudioPlayer: class {
    events = new Emitter()
    state = 'new'
    constructor(readonly src: string) {
      players.push(this as unknown as FakePlayer)
    }
    play = () => void (this.state = 'playing')
    pause = () => void (this.state = 'paused')
    destroy = () => void (this.state = 'gone')
  },
}))

beforeEach(() => {
  vi.useFakeTimers()
  // Emptied in place, as the fake class keeps pushing to this same array.
  players.length = 0
})

const states = () => players.map(({ state }) => state)

function scene(options?: SoundsOptions, opensSeen = true) {
  const page = new Page({ path: 'p', title: '' } as Route, markRaw({}), 'p')
  // Must come before `useSounds`, which reads `hidden` from the page as soon as it is called.
  page.onTop.value = opensSeen
  const sounds = runOnPage(page, () => useSounds(options))
  page.becomeReady(null, null)
  const ends: ClipEnd[] = []
  const play = (...clip: Parameters<typeof sounds.play>) => void sounds.play(...clip).then((end) => ends.push(end))
  const show = (onTop: boolean) => {
    page.onTop.value = onTop
    page.refresh()
  }
  return { page, sounds, ends, play, show }
}

test('`play` resolves when the clip ends or fails, after `maxWait`, or when another clip stops it', async () => {
  const { sounds, ends, play } = scene()
  play('a.mp3', { name: 'model' })
  expect(players[0]!.src).toMatch(/^http.*\/files\/a\.mp3$/)
  expect(sounds.playing).toBe('model')
  players[0]!.events.emit('ended')
  play('blob:own')
  players[1]!.events.emit('error', { errMsg: 'blocked' })
  play('b.mp3', { maxWait: 1500 })
  await vi.advanceTimersByTimeAsync(1500)
  expect(ends).toEqual(['ended', 'failed', 'timeout'])
  // A timeout only resolves the promise, so the third clip plays on.
  expect(states()).toEqual(['gone', 'gone', 'playing'])
  play('c.mp3')
  play('d.mp3')
  // Results arrive in a microtask, so let it run. Stopping b.mp3 adds nothing, as its promise has
  // already resolved with 'timeout'; the one 'stopped' is from c.mp3.
  await vi.advanceTimersByTimeAsync(0)
  expect(ends.slice(3)).toEqual(['stopped'])
  expect(states().slice(2)).toEqual(['gone', 'gone', 'playing'])
  expect(sounds.playing).toBe('d.mp3')
})

test('`maxWait` starts again when the clip begins to play', async () => {
  const { ends, play } = scene()
  play('slow.mp3', { maxWait: 1500 })
  await vi.advanceTimersByTimeAsync(1400)
  // The clip has played 0.2 s by now, so 1500 - 200 = 1300 ms remain, which are the 1200 + 100
  // below.
  players[0]!.events.emit('timeUpdate', 0.2)
  await vi.advanceTimersByTimeAsync(1200)
  expect(ends).toEqual([])
  await vi.advanceTimersByTimeAsync(100)
  expect(ends).toEqual(['timeout'])
})

test('with `canOverlap`, several clips play at the same time', () => {
  const { sounds, play } = scene({ canOverlap: true })
  play('a.mp3')
  play('b.mp3')
  expect(states()).toEqual(['playing', 'playing'])
  sounds.stop()
  expect(states()).toEqual(['gone', 'gone'])
  expect(sounds.playing).toBe('')
})

test.each<[SoundsOptions['whenHidden'], string, string]>([
  ['stop', 'gone', 'gone'],
  ['pause', 'paused', 'playing'],
  ['play', 'playing', 'playing'],
])('with `whenHidden` "%s", a clip is %s while the page is hidden, and then %s', (whenHidden, whileHidden, shownAgain) => {
  const { play, show } = scene({ whenHidden })
  play('music.mp3', { loop: true })
  show(false)
  expect(states()).toEqual([whileHidden])
  show(true)
  expect(states()).toEqual([shownAgain])
})

// With 'stop', `play` returns before it creates a player, so nothing can start later. With 'play',
// the player is created but stays 'new' until the page first shows.
test.each<[SoundsOptions['whenHidden'], string[], string[]]>([
  ['stop', [], []],
  ['play', ['new'], ['playing']],
])('a page that opens while the app is in the background plays nothing until it is visible: %s', (whenHidden, before, after) => {
  const { play, show } = scene({ whenHidden }, false)
  play('word.mp3')
  expect(states()).toEqual(before)
  show(true)
  expect(states()).toEqual(after)
})

test('when the page closes, clips stop and `play` never resolves', async () => {
  const { page, ends, play } = scene()
  play('a.mp3')
  // Stops a.mp3, but when its result would be passed on, the page is no longer alive. The next
  // `play` returns without creating a player, so `players` keeps one entry.
  page.end()
  play('b.mp3')
  await vi.advanceTimersByTimeAsync(5000)
  expect(states()).toEqual(['gone'])
  expect(ends).toEqual([])
})
