import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { conjunctionsSubmit, getSentence, syncSubmitStudyOut } from '@/api/sentence'
import { findStudyToday } from '@/api/wordGroupRecord'
import { AUDIO_PREFIX_FALLBACK, STATIC_FILE_BASE } from '@/http/hosts'
import { Emitter } from '@/phone/emitter'
import { screen } from '@/phone/screen'
import { store } from '@/phone/storage'
import { onShownPage } from '@/phone/testing'
import { useBuilder } from './useBuilder'

const players = vi.hoisted(() => [] as { src: string; from?: number; rate: number; gone: boolean; events: Emitter<PlayerEvents> }[])
type PlayerEvents = { error: (error: object) => void; timeUpdate: (seconds: number) => void }

vi.mock('@/api/sentence', () => ({
  getSentence: vi.fn(),
  syncSubmitStudyOut: vi.fn(),
  conjunctionsSubmit: Object.assign(vi.fn(), { url: '/submit', requestOf: (data: unknown) => ({ url: '/submit', data }) }),
}))
vi.mock('@/api/wordGroupRecord')
vi.mock('@/shared/tasks/tasks')
vi.mock('@/phone/audio', () => ({
  AudioPlayer: class {
    events = new Emitter<PlayerEvents>()
    rate = 1
    gone = false
    from?: number
    constructor(readonly src: string) {
      players.push(this)
    }
    play() {}
    seek = (seconds: number) => (this.from = seconds)
    destroy = () => (this.gone = true)
  },
}))

beforeEach(() => {
  vi.useFakeTimers()
  vi.resetAllMocks()
  localStorage.clear()
  players.length = 0
  vi.mocked(findStudyToday).mockResolvedValue([])
})
afterEach(() => void vi.useRealTimers())

const wait = (ms: number) => vi.advanceTimersByTimeAsync(ms)

async function scene(contents: string[], audioSrc = 'level.mp3') {
  store('wordrecall', { unitId: 7 })
  const list = contents.map((content, sentenceId) => ({
    content,
    sentenceId,
    translation: '',
    isFinish: 0,
    startTime: '00:02.5',
    endTime: '00:06',
  }))
  vi.mocked(getSentence).mockResolvedValue({ title: '', audioSrc, useTime: 0, textUnitId: 7, list })
  setActivePinia(createPinia())
  const { page, ...builder } = onShownPage(useBuilder)
  const show = (onTop: boolean) => {
    page.onTop.value = onTop
    page.refresh()
  }
  await wait(0)
  async function build() {
    for (const block of builder.sentence.value!.oldlist) builder.attempt.handleWordClick(block)
    await wait(180)
  }
  return { ...builder, page, show, build }
}

test('a right sentence moves on after a short hide, one without words by itself, and the level is submitted once', async () => {
  const { build, show, reward } = await scene(['Hi Tom.', '?!'])
  await build()
  show(false)
  await wait(5000)
  expect(conjunctionsSubmit).not.toHaveBeenCalled()
  show(true)
  await wait(2000)
  show(false)
  show(true)
  await wait(2000)
  expect(conjunctionsSubmit).toHaveBeenCalledOnce()
  expect(vi.mocked(conjunctionsSubmit).mock.lastCall![0]).toMatchObject({ star: 3, trueNUm: 2 })
  expect(reward.value).toEqual({ stars: 3, coins: 2 })
})

test('progress goes under the level that was opened, and outlives a failed save', async () => {
  vi.mocked(syncSubmitStudyOut).mockRejectedValue(new Error('offline'))
  const first = await scene(['Hi Tom.', 'Bye Tom.'])
  await first.build()
  store('wordrecall', { unitId: 8 })
  first.page.end()
  expect(syncSubmitStudyOut).toHaveBeenLastCalledWith(expect.objectContaining({ syncTextUnitId: 7 }))
  expect((await scene(['Hi Tom.', 'Bye Tom.'])).index.value).toBe(1)
})

test('a child who leaves just before the level is handed in comes back to its last sentence', async () => {
  const { build, page } = await scene(['Hi Tom.', 'Bye Tom.'])
  await build()
  await wait(1000)
  await build()
  page.end()
  expect(vi.mocked(syncSubmitStudyOut).mock.lastCall![0].list.map(({ isFinish }) => isFinish)).toEqual([1, 0])
})

test('a level that waits to be handed in is kept whole, and is worth what it was when it was done', async () => {
  vi.mocked(conjunctionsSubmit).mockRejectedValueOnce({}).mockRejectedValueOnce({ code: 500 })
  const { build, page, show, submission, reward } = await scene(['Hi Tom.'])
  await build()
  await wait(1000)
  expect(submission.note).toBe('unsent')
  vi.mocked(findStudyToday).mockResolvedValue([{}])
  show(false)
  expect(syncSubmitStudyOut).not.toHaveBeenCalled()
  show(true)
  await wait(0)
  expect(submission.note).toBe('refused')
  show(false)
  expect(vi.mocked(syncSubmitStudyOut).mock.lastCall![0].list).toEqual([{ sentenceId: 0, isFinish: 0 }])
  show(true)
  await submission.again()
  expect(reward.value).toEqual({ stars: 3, coins: 1 })
  page.end()
  expect(vi.mocked(syncSubmitStudyOut).mock.lastCall![0].list).toEqual([{ sentenceId: 0, isFinish: 1 }])
})

test('a sentence plays its stretch; a stopped one does not end the next; the speed waits for the voice', async () => {
  const { audio } = await scene(['Hi.'])
  expect(players).toMatchObject([{ src: `${AUDIO_PREFIX_FALLBACK}level.mp3`, from: 2.5 }])
  audio.replay()
  await wait(1000)
  audio.cyclePlaybackRate()
  expect([audio.isPlaying, audio.currentSpeedDisplay, screen.toast?.text]).toEqual([true, '1x', '播放中...'])

  players[1]!.events.emit('timeUpdate', 5.5)
  await wait(250)
  audio.cyclePlaybackRate()
  audio.replay()
  expect(players[2]).toMatchObject({ rate: 1.25, gone: false })
  await wait(30_250)
  expect([audio.isPlaying, players[2]!.gone]).toEqual([false, true])
})

test('what the static-file host fails to play is tried once on the second host', async () => {
  await scene(['Hi.'], `${STATIC_FILE_BASE}/level.mp3`)
  for (const attempt of [0, 1]) {
    players[attempt]!.events.emit('error', {})
    await wait(0)
  }
  expect(players.map(({ src }) => src)).toEqual([`${STATIC_FILE_BASE}/level.mp3`, `${AUDIO_PREFIX_FALLBACK}level.mp3`])
})
