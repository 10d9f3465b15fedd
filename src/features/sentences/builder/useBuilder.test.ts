/*
 * Runs `useBuilder` on a simulated page with fake timers, mocked requests and an audio player that
 * only records what is asked of it. `scene` opens a level and returns the builder with helpers
 * that build a sentence and hide or show the page. Storage and the errand journal are not mocked,
 * so a second scene within a test finds what the first has left on the phone, while `beforeEach`
 * clears it between tests.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { sendErrand } from '@/api/errand'
import { conjunctionsSubmit, getSentence, type SentenceProgress } from '@/api/sentence'
import { findStudyToday } from '@/api/wordGroupRecord'
import { AUDIO_PREFIX_FALLBACK, STATIC_FILE_BASE } from '@/http/hosts'
import { refusalOf } from '@/http/messages'
import { Emitter } from '@/phone/emitter'
import { screen } from '@/phone/screen'
import { store } from '@/phone/storage'
import { onShownPage } from '@/phone/testing'
import { pendingErrands, removeEntry, unsentProgress } from '@/shared/errands/journal'
import { useBuilder } from './useBuilder'

/**
 * Every player created in a test, in order of creation. Hoisted because `vi.mock` factories run
 * before the other code of the module.
 */
const players = vi.hoisted(() => [] as { src: string; from?: number; rate: number; gone: boolean; events: Emitter<PlayerEvents> }[])
type PlayerEvents = { error: (error: object) => void; timeUpdate: (seconds: number) => void }

// `requestOf` is a plain function, so `vi.resetAllMocks` does not remove its result, which the
// test of a closed page expects among the pending errands.
vi.mock('@/api/sentence', () => ({
  getSentence: vi.fn(),
  syncSubmitStudyOut: { url: '/save' },
  conjunctionsSubmit: Object.assign(vi.fn(), { url: '/submit', kind: 'work', requestOf: (data: unknown) => ({ url: '/submit', data }) }),
}))
vi.mock('@/api/errand')
vi.mock('@/api/wordGroupRecord')
vi.mock('@/shared/tasks/tasks')
// Plays nothing and reports nothing by itself: a test emits the time updates and errors through
// `events`.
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
  // Must follow the reset, which would remove this answer.
  vi.mocked(findStudyToday).mockResolvedValue([])
})
afterEach(() => void vi.useRealTimers())

const wait = (ms: number) => vi.advanceTimersByTimeAsync(ms)
/**
 * The progress in the latest errand sent. Fails if none was sent.
 */
const saved = () => vi.mocked(sendErrand).mock.lastCall![0].data as SentenceProgress

/** Opens a level with these sentences. On the server, the first `built` of them are finished, and the others have `unfinished`. */
async function scene(contents: string[], { audioSrc = 'level.mp3', built = 0, unfinished = 0 as unknown } = {}) {
  // The builder takes the level to open from this stored entry.
  store('wordrecall', { unitId: 7 })
  const list = contents.map((content, sentenceId) => ({
    content,
    sentenceId,
    translation: '',
    isFinish: (sentenceId < built ? 1 : unfinished) as number,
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
  // Lets the mocked answer arrive, so that the sentences are there when the scene is returned.
  await wait(0)
  async function build() {
    // Taps the words in the order of `oldlist`, not of the shuffled choice, so the sentence is
    // right.
    for (const block of builder.sentence.value!.oldlist) builder.attempt.handleWordClick(block)
    // As long as the pick animation, after which the words are in their slots. The second for
    // showing the result has not passed yet.
    await wait(180)
  }
  return { ...builder, page, show, build }
}

test('the next sentence waits while the page is hidden; one without words is right at once; the level is submitted once', async () => {
  const { build, show, stage } = await scene(['Hi Tom.', '?!'])
  await build()
  show(false)
  await wait(5000)
  expect(conjunctionsSubmit).not.toHaveBeenCalled()
  // The second sentence begins now and is right at once. As the last one, it is shown for 1000 ms
  // and then submitted, well within the 2000 ms.
  show(true)
  await wait(2000)
  // Hiding and showing a cleared level must not submit it again.
  show(false)
  show(true)
  await wait(2000)
  expect(conjunctionsSubmit).toHaveBeenCalledOnce()
  expect(vi.mocked(conjunctionsSubmit).mock.lastCall![0]).toMatchObject({ star: 3, trueNUm: 2 })
  expect(stage.value).toEqual({ name: 'cleared', stars: 3, coins: 2 })
})

test('progress is saved for the level that was opened, and kept if saving fails', async () => {
  vi.mocked(sendErrand).mockRejectedValue(new Error('offline'))
  const first = await scene(['Hi Tom.', 'Bye Tom.'])
  await first.build()
  // Another level is stored before the page closes. The save must still carry 7, the level that
  // was loaded.
  store('wordrecall', { unitId: 8 })
  first.page.end()
  expect(saved()).toMatchObject({ syncTextUnitId: 7 })
  // The server reports no finished sentence here, so index 1 can come only from the progress kept
  // on the phone.
  expect((await scene(['Hi Tom.', 'Bye Tom.'])).index.value).toBe(1)
})

// The text '0' is truthy in JavaScript, so a plain truth test would take such a sentence for
// finished.
test.each([0, '0', null])('a level continues at its first sentence with the mark %j', async (unfinished) =>
  expect((await scene(['Hi Tom.', 'Bye Tom.'], { built: 1, unfinished })).index.value).toBe(1),
)

test('the last picked word counts, also if the page is closed or hidden at once', async () => {
  const { sentence, attempt, index, page, show } = await scene(['Hi Tom.', 'Bye Tom.'])
  const pickAll = () => sentence.value!.oldlist.forEach(attempt.handleWordClick)
  pickAll()
  // Hidden before the 180 ms are over: the picked words must be placed at once, or the finished
  // sentence would be missing from the save.
  show(false)
  expect(saved().list.map(({ isFinish }) => isFinish)).toEqual([1, 0])
  // The sentence is finished, but the next one does not begin while the page is hidden.
  expect(index.value).toBe(0)
  show(true)
  await wait(1000)
  expect(index.value).toBe(1)
  pickAll()
  // For the last sentence, neither the animation nor the pause for the result may delay the
  // submission when the page closes.
  page.end()
  expect(pendingErrands()).toMatchObject([{ request: { url: '/submit', data: { star: 3 } } }])
})

test('a level that cannot be handed in keeps its progress and its coins', async () => {
  // The first attempt fails without a refusal, the second is refused by the server, and the later
  // ones succeed.
  vi.mocked(conjunctionsSubmit).mockRejectedValueOnce({}).mockRejectedValueOnce(refusalOf({}))
  const { build, page, show, submission, stage } = await scene(['Hi Tom.'])
  await build()
  await wait(1000)
  expect(submission.note).toBe('unsent')
  // Today's record is no longer empty from here on. The level must still earn the coin expected
  // below.
  vi.mocked(findStudyToday).mockResolvedValue([{}])
  show(false)
  // While the submission is only unsent, no progress is saved beside it.
  expect(sendErrand).not.toHaveBeenCalled()
  show(true)
  await wait(0)
  expect(submission.note).toBe('refused')
  show(false)
  // The refused level is saved with its last sentence unfinished, because a list with nothing but
  // finished sentences counts as cleared.
  expect(saved().list).toEqual([{ sentenceId: 0, isFinish: 0 }])
  show(true)
  await submission.again()
  expect(stage.value).toEqual({ name: 'cleared', stars: 3, coins: 1 })
  page.end()
  expect(saved().list).toEqual([{ sentenceId: 0, isFinish: 1 }])
})

test('a level whose submission is pending begins again, and keeps its new progress once the server has accepted it', async () => {
  const texts = ['Hi Tom.', 'Bye Tom.', 'Hi.']
  vi.mocked(conjunctionsSubmit).mockRejectedValue({})
  const first = await scene(texts, { built: 2 })
  await first.build()
  await wait(1000)
  expect(first.submission.note).toBe('unsent')
  first.page.end()

  const second = await scene(texts, { built: 2 })
  // The server still reports two finished sentences, but their round is already waiting for
  // submission, so the new round starts at the first.
  expect(second.index.value).toBe(0)
  await second.build()
  await wait(1000)
  second.page.end()
  await wait(0)
  // Now the server has accepted the first round, and deleted the progress of the level.
  removeEntry(pendingErrands()[0]!)
  // The server reports nothing finished now. Index 1 comes from the second round, which must
  // outlive the removal of the first round's errand.
  expect((await scene(texts)).index.value).toBe(1)
})

test('a second round without a finished sentence saves nothing, also after an expired login', async () => {
  store('user', { id: 1 })
  vi.mocked(conjunctionsSubmit).mockRejectedValue({})
  const first = await scene(['Hi Tom.', 'Bye Tom.'], { built: 1 })
  await first.build()
  await wait(1000)
  first.page.end()
  const second = await scene(['Hi Tom.', 'Bye Tom.'], { built: 1 })
  // The login ends while the second round is open. The check below therefore asks for user 1
  // explicitly.
  store('user', undefined)
  second.page.end()
  expect(unsentProgress('/save 7', 1)).toBeUndefined()
})

test('the time spent on the first sentence is kept, also if saving fails', async () => {
  vi.mocked(sendErrand).mockRejectedValue(new Error('offline'))
  const { page, show, clock } = await scene(['Hi Tom.', 'Bye Tom.'])
  // Sets the clock directly instead of waiting. The values are totals, so 320 is expected at the
  // end, not 340.
  clock.seconds.value = 20
  show(false)
  show(true)
  clock.seconds.value = 320
  page.end()
  // A level that is closed before it has loaded changes nothing.
  vi.mocked(getSentence).mockRejectedValueOnce(new Error('offline'))
  // Closed at once, before the request has settled, so it must not overwrite the 320 seconds with
  // a time of its own.
  onShownPage(useBuilder).page.end()
  expect(unsentProgress('/save 7')).toMatchObject({ useTime: 320 })
})

test('a cleared level begins again, also if its last save has failed, and keeps the new progress', async () => {
  vi.mocked(sendErrand).mockRejectedValue(new Error('offline'))
  const texts = ['Hi Tom.', 'Bye Tom.']
  const first = await scene(texts, { built: 1 })
  await first.build()
  await wait(90_000)
  expect(first.stage.value.name).toBe('cleared')
  first.page.end()

  const second = await scene(texts)
  // The phone still holds a list with all sentences finished. It means a cleared level, so neither
  // its position nor its time is taken over.
  expect([second.index.value, second.clock.seconds.value]).toEqual([0, 0])
  await second.build()
  second.page.end()
  // The unfinished second round has replaced that list, so this time its position is taken over.
  expect((await scene(texts)).index.value).toBe(1)
})

test('the stored words of a word lesson are not taken for a sentence level', async () => {
  store('wordrecall', { unitId: 7, wordPronunciationVoList: [{ name: 'cat' }] })
  // The request fails while words are in storage, which must lead to the message for a missing
  // level and not to a sentence made of them.
  vi.mocked(getSentence).mockRejectedValue(new Error('no such level'))
  const { stage } = onShownPage(useBuilder)
  await wait(0)
  expect(stage.value.name).toBe('noLevel')
})

test('plays only the sentence from the recording, also after an interrupted playback; the speed changes only afterwards', async () => {
  const { audio } = await scene(['Hi.'])
  // The player starts at 2.5 seconds, the `startTime` of the sentence, and not at the beginning of
  // the recording.
  expect(players).toMatchObject([{ src: `${AUDIO_PREFIX_FALLBACK}level.mp3`, from: 2.5 }])
  audio.replay()
  await wait(1000)
  // Has no effect during playback except for the message.
  audio.cyclePlaybackRate()
  expect([audio.isPlaying, audio.currentSpeedDisplay, screen.toast?.text]).toEqual([true, '1x', '播放中...'])

  // The sentence ends at 6 seconds. An update at 5.5 and another 250 ms are enough for the speed
  // to be changeable again.
  players[1]!.events.emit('timeUpdate', 5.5)
  await wait(250)
  audio.cyclePlaybackRate()
  audio.replay()
  expect(players[2]).toMatchObject({ rate: 1.25, gone: false })
  // No time update reaches this player, as if playback had been interrupted. It must still be
  // stopped and destroyed, or the speed would stay locked.
  await wait(30_250)
  expect([audio.isPlaying, players[2]!.gone]).toEqual([false, true])
})

test('a recording that the static-file host cannot play is tried once on the second host', async () => {
  await scene(['Hi.'], { audioSrc: `${STATIC_FILE_BASE}/level.mp3` })
  // The first error leads to a second player, which the next round needs. Its error must not
  // create a third.
  for (const attempt of [0, 1]) {
    players[attempt]!.events.emit('error', {})
    await wait(0)
  }
  expect(players.map(({ src }) => src)).toEqual([`${STATIC_FILE_BASE}/level.mp3`, `${AUDIO_PREFIX_FALLBACK}level.mp3`])
})
