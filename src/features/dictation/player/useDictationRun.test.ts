/*
 * Runs whole dictations on a test page with fake timers, from loading the settings to handing in
 * the answers. `scene` prepares the page and the run, the mocked sounds note each recording in
 * `heard`, and the mocked API keeps what was submitted. As a recording takes exactly one second,
 * the moment of each play can be worked out, and many waits end right at or just before such a
 * moment.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { markRaw } from 'vue'
import * as api from '@/api/dictation'
import { refusalOf } from '@/http/messages'
import { Page } from '@/phone/pages'
import { screen } from '@/phone/screen'
import { emptyPage, runOnPage } from '@/phone/testing'
import { pendingErrands } from '@/shared/errands/journal'
import { useDictationRun } from './useDictationRun'

/**
 * Vitest moves `vi.mock` calls above the imports. `vi.hoisted` creates the array early enough for
 * the sound mock.
 */
const heard = vi.hoisted(() => [] as string[])

vi.mock('@/api/dictation', () => ({
  selectUserDictationConfig: vi.fn(),
  updateUserDictationConfig: vi.fn(),
  wordIdsCheck: vi.fn(),
  wordDictationSubmit: Object.assign(vi.fn(), { kind: 'work', requestOf: (data: unknown) => ({ url: '/submit', data }) }),
}))
// Reversing makes the random order predictable: ant, bee becomes bee, ant.
vi.mock('@/shared/study/shuffle', () => ({ shuffle: (items: unknown[]) => [...items].reverse() }))
/** Each recording takes a second. If its address contains "broken", it fails then. */
vi.mock('@/shared/study/sounds', () => ({
  useSounds() {
    let cutOff = () => {}
    const play = (address: string) =>
      new Promise((resolve) => {
        // Ends the previous recording as "stopped". If that one is already over, its promise is
        // settled and this changes nothing.
        cutOff()
        cutOff = () => resolve('stopped')
        // Notes only the file name. An address without the `?t=` number makes the play reject.
        heard.push(/([^/]+)\?t=\d+$/.exec(address)![1]!)
        setTimeout(resolve, 1000, address.includes('broken') ? 'failed' : 'ended')
      })
    return { play, stop: () => cutOff() }
  },
}))

const submit = vi.mocked(api.wordDictationSubmit)
/**
 * The async variant also runs promise callbacks, so `wait(0)` is enough to let mocked answers
 * arrive.
 */
const wait = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)
const answers = () => submit.mock.lastCall![0].wordDictationAnswerDTOS

beforeEach(() => {
  vi.useFakeTimers()
  // Removes mocked answers too, so the coin count must be set after it.
  vi.resetAllMocks()
  localStorage.clear()
  setActivePinia(createPinia())
  vi.mocked(api.wordIdsCheck).mockResolvedValue(2)
  heard.length = 0
})
afterEach(() => void vi.useRealTimers())

/**
 * The id is the code of the first letter: 97 for ant, 98 for bee. Two entries for ant thus share
 * an id.
 */
const word = (wordName: string, english = wordName, chineseAudioUrl = ''): api.DictationWord => ({
  wordId: wordName.charCodeAt(0),
  wordName,
  paraphrase: '',
  wordAudioVoList: english ? [{ type: 1, url: english }] : [],
  chineseAudioUrl,
  imageUrl: '',
  bookId: 7,
})

async function scene(words: (string | api.DictationWord)[], online: boolean, config: Partial<api.DictationConfig> | null = {}) {
  vi.mocked(api.selectUserDictationConfig).mockResolvedValue(config)
  const page = new Page(emptyPage('p'), markRaw({}), 'p')
  const replace = (page.replace = vi.fn())
  const list = words.map((entry) => (typeof entry === 'string' ? word(entry) : entry))
  const run = runOnPage(page, () => useDictationRun(list, online))
  // The run loads its settings once the page is ready. After `wait(0)`, an online dictation with
  // settings is already playing its first word, while one on paper waits for `playAudio`.
  page.onTop.value = true
  page.becomeReady(null, null)
  await wait(0)
  function write(text: string) {
    run.userAnswer = text
    run.nextWord()
  }
  return { page, run, write, replace }
}

test('on paper, each word is played as often as set, with the set pause after it, and the dictation ends without a tap', async () => {
  submit.mockResolvedValue(41)
  const { run, replace } = await scene(['ant', 'bee'], false, { playTimes: 2, playInterval: 10 })
  expect(heard).toEqual([])
  run.playAudio()
  // A word takes 2 × (1 + 10) = 22 seconds, so bee starts at 22 and the dictation is handed in at
  // 44.
  await wait(21.9)
  expect(heard).toEqual(['ant', 'ant'])
  await wait(22.1)
  expect(heard).toEqual(['ant', 'ant', 'bee', 'bee'])
  expect(submit.mock.calls).toMatchObject([[{ businessType: 0, useTime: 44, num: 2, wordDictationAnswerDTOS: [] }, {}, {}]])
  // `onAccepted` pauses the page for a second before the result opens.
  await wait(1)
  expect(replace).toHaveBeenCalledWith('/dictation/speling-complete?result=41')
})

// Modes 1 and 2 use the other language only if their own fails, and mode 3 plays both. An empty
// path counts as failed, but takes no time and isn't heard.
test.each([
  [1, 'en', 'zh', ['en']],
  [1, 'broken', 'zh', ['broken', 'zh']],
  [2, 'en', 'zh', ['zh']],
  [2, 'en', '', ['en']],
  [3, 'en', 'zh', ['en', 'zh']],
  [3, 'en', '', ['en']],
  [3, 'broken', 'zh', ['broken', 'zh']],
])('mode %i with the recordings "%s" and "%s" plays %j, and then the next word', async (playMode, english, chinese, played) => {
  const { run } = await scene([word('ant', english, chinese), 'bee'], false, { playMode })
  run.playAudio()
  // One second for each recording plus the default pause of 5 is exactly when bee starts.
  await wait(played.length + 5)
  expect(heard).toEqual([...played, 'bee'])
})

test('on paper, a word that cannot be played stops the dictation until the speaker is tapped', async () => {
  const silent = word('bee', 'broken', 'broken')
  const { run } = await scene(['ant', silent, 'cow'], false)
  run.playAudio()
  await wait(60)
  expect(heard).toEqual(['ant', 'broken', 'broken'])
  expect([run.word, run.playback.isSilent, run.playback.isPlaying]).toEqual([silent, true, false])
  // The paths are read anew for each play. After the tap come a second of "broken", a second of
  // "zh" and a pause of 5, so cow starts at 7.
  silent.chineseAudioUrl = 'zh'
  void run.playback.speak()
  await wait(7)
  expect(heard.slice(3)).toEqual(['broken', 'zh', 'cow'])
  expect(run.playback.isSilent).toBe(false)
})

test('on paper, a tap on the speaker does not stop the dictation, and during a pause does not count as a play', async () => {
  const { run } = await scene(['ant', 'bee'], false)
  run.playAudio()
  await wait(0.5)
  // Restarts the play at 0.5, so it ends at 1.5 and the pause lasts until 6.5.
  void run.playback.speak()
  await wait(3)
  // At 3.5 no counted play is running: the word is heard, but the pause goes on and bee still
  // starts at 6.5.
  void run.playback.speak()
  await wait(3)
  expect(heard).toEqual(['ant', 'ant', 'ant', 'bee'])
})

test('online, the clock goes on while a word is repeated, and after 60 seconds the typed text is the answer, even if empty', async () => {
  const { run, write } = await scene(['ant', 'bee', 'cow'], true, { playTimes: 3 })
  write('  ')
  expect(screen.toast?.text).toBe('请输入单词哦~')
  await wait(20)
  // The countdown is set to 1 when the first play ends, one second in. The repeats at 6 and 12
  // don't reset it.
  expect([heard, run.playback.countdown]).toEqual([['ant', 'ant', 'ant'], 20])
  run.userAnswer = ''
  // The time limit calls `moveOn` directly, so the check for empty text in `nextWord` doesn't hold
  // it up.
  await wait(40)
  write('Bee ')
  write('c ow')
  await wait(0)
  expect(answers()).toMatchObject([
    { userAnswer: '', useTime: 60, isTrue: 0 },
    { userAnswer: 'Bee ', isTrue: 1 },
    { userAnswer: 'c ow', isTrue: 0 },
  ])
})

test.each([
  [true, 60],
  [false, 5],
])('while a form is open (online: %s), the word is repeated, but its time stops', async (online, seconds) => {
  const { page, run } = await scene(['ant', 'bee'], online, { playTimes: 2 })
  if (!online) run.playAudio()
  const goOn = page.interrupt()
  await wait(100)
  expect(heard).toEqual(['ant', 'ant'])
  goOn()
  // Online, the clock has stood at 1 and needs 59 more ticks. On paper, the pause after the second
  // play still has all its 5 seconds.
  await wait(seconds - 2)
  expect(heard).toEqual(['ant', 'ant'])
  await wait(2)
  expect(heard).toEqual(['ant', 'ant', 'bee'])
})

test('answers stay with their words when the order changes, and a word chosen twice is asked twice', async () => {
  const { run, write } = await scene(['ant', 'bee', 'cow', 'ant'], true)
  for (const text of ['ant', 'bee', 'cow']) write(text)
  for (let back = 0; back < 3; back++) run.prevWord()
  // The first ant keeps its place and bee, cow, ant are reversed, so the second ant comes next,
  // with the empty answer recorded on the way back.
  await run.toggleSetting('playOrder', 2)
  run.nextWord()
  expect([run.word?.wordName, run.userAnswer]).toEqual(['ant', ''])
  // Now two places are fixed, which gives ant, ant, bee, cow, the order in which the answers are
  // sent.
  await run.toggleSetting('playOrder', 1)
  write('ant')
  expect([run.word?.wordName, run.userAnswer]).toEqual(['bee', 'bee'])
  run.nextWord()
  run.nextWord()
  await wait(0)
  expect(answers().map(({ userAnswer }) => userAnswer)).toEqual(['ant', 'ant', 'bee', 'cow'])
})

test.each([true, false])('the words are played in random order, and their ids sent in the given order (online: %s)', async (online) => {
  const { run, write } = await scene(['ant', 'bee'], online, { playOrder: 2 })
  if (!online) run.playAudio()
  write('bee')
  write('ant')
  await wait(0)
  expect(heard).toEqual(['bee', 'ant'])
  expect(submit.mock.lastCall![0]).toMatchObject({ wordIds: [97, 98], type: 2 })
})

test('a dictation that ended without a connection is sent again unchanged, also if its last answer is empty', async () => {
  submit.mockRejectedValueOnce(new Error('offline')).mockResolvedValue(41)
  const { run, write, replace } = await scene(['ant', 'bee'], true)
  write('ant')
  await wait(61)
  expect([run.submission.note, replace.mock.calls]).toEqual(['unsent', []])
  await wait(5)
  // The dictation is already finished, though unsent, so neither this text nor the taps below
  // change it. `useTime` stays 60 although it is sent again at 66.
  run.userAnswer = 'bee'
  run.prevWord()
  run.nextWord()
  void run.submission.again()
  await wait(1)
  expect(submit).toHaveBeenCalledTimes(2)
  expect(submit.mock.calls[1]).toEqual(submit.mock.calls[0])
  expect(submit.mock.lastCall![0]).toMatchObject({
    num: 2,
    useTime: 60,
    wordDictationAnswerDTOS: [{ userAnswer: 'ant' }, { userAnswer: '' }],
  })
  expect(replace).toHaveBeenCalledWith('/dictation/speling-complete?result=41')
})

test('after a refusal, the clock of the last word goes on, and the child can change the answer', async () => {
  // Unlike the lost connection above, a refusal leaves the dictation open, so the word can be
  // answered again.
  submit.mockRejectedValueOnce(refusalOf({}))
  const { write } = await scene(['ant'], true)
  await wait(10)
  write('an')
  await wait(10)
  write('ant')
  await wait(0)
  expect(answers()).toMatchObject([{ userAnswer: 'ant', useTime: 20, isTrue: 1 }])
})

test('a dictation that cannot be sent is stored on the phone, and claims a coin for each word', async () => {
  // Without this answer, `num` falls back to the number of different word ids, here 1.
  vi.mocked(api.wordIdsCheck).mockRejectedValue(new Error('offline'))
  submit.mockRejectedValue(new Error('offline'))
  const { write } = await scene(['ant'], true)
  write('ant')
  await wait(3)
  expect(pendingErrands()).toMatchObject([{ request: { data: { num: 1, wordIds: [97] } } }])
})

test('without words, nothing is sent; without settings, nothing starts by itself', async () => {
  const { run } = await scene([], false)
  run.playAudio()
  // With no words, `isLast` compares 0 with -1 and is false, so this reaches `moveBy`, which finds
  // no entry and returns.
  run.nextWord()
  await run.handleComplete()
  expect(api.wordIdsCheck).not.toHaveBeenCalled()
  await scene(['ant'], true, null)
  expect(heard).toEqual([])
})
