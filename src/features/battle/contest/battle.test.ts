/*
 * Plays whole battles through `startBattle` on a test page, with a mocked server API, fake sockets
 * and a simulated clock. A test acts as the learner with `tap`, `leaveApp` and `handleBack`, and
 * as the server with `sendToApp`, while `advanceTime` moves the battle on. The results show in the
 * contest's state, the exit form, the visited pages, the frames sent on the socket and the
 * submitted answers. Since the steps depend on elapsed time, the order and length of the pauses
 * are part of what is tested.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { cleanRoom, createRoomQuestion, getRoomBattleDetail, joinRoom, submitPk, type PkBattleDetail } from '@/api/pk'
import { refusalOf } from '@/http/messages'
import { setForeground, type Page } from '@/phone/pages'
import { getStored } from '@/phone/storage'
import { runOnPage } from '@/phone/testing'
import { storeGameStauts, usePkStore } from '@/store/pk'
import { PERSON, ROBOT, type PkMatchData, type PkPlayer } from '@/store/pkMatch'
import { createPkWebSocket } from '../socket/pkWebSocket'
import { advanceTime, createTestPage, FakeSocket, latestSocket, setUpBattleTest } from '../socket/testing'
import { startBattle, type BattleQuery } from './battle'

// `submitPk` needs its properties `kind` and `requestOf` besides being callable. They are plain
// properties, so `vi.resetAllMocks` leaves them in place.
vi.mock('@/api/pk', () => ({
  cleanRoom: vi.fn(),
  createRoomQuestion: vi.fn(),
  getRoomBattleDetail: vi.fn(),
  joinRoom: vi.fn(),
  submitPk: Object.assign(vi.fn(), { kind: 'work', requestOf: (data: unknown) => ({ url: '/pk/submit', data }) }),
}))

beforeEach(() => {
  // The reset comes first, because it also removes the mocked answers that the lines below set.
  vi.resetAllMocks()
  setUpBattleTest()
  storeGameStauts(true)
  vi.mocked(createRoomQuestion).mockResolvedValue({ roomNo: '5' })
  vi.mocked(cleanRoom).mockResolvedValue(null)
})

const HOME = '/pk/index'
/**
 * These are indexes into `paraphraseVoList` of `matchOf`, where the option with `flag` 1 comes
 * second.
 */
const [WRONG, RIGHT] = [0, 1]

/**
 * The questions differ only in `wordId`, which counts from 1, so a test can name a question by its
 * number. `opponent` overrides single fields, and `robotPicks` gives the robot's answer to each
 * question in order.
 */
const matchOf = (count: number, opponent: Partial<PkPlayer> = {}, robotPicks?: string[]): PkMatchData => ({
  opponent: { id: 9, nickname: '本本', imagePath: '', model: 1, playerType: PERSON, sort: 1, ...opponent },
  roomNo: '5',
  questions: Array.from({ length: count }, (_, index) => ({
    wordId: index + 1,
    wordName: 'cat',
    wordParaphrases: '猫',
    paraphraseVoList: [
      { flag: 0, wordName: 'dog', paraphrase: '狗' },
      { flag: 1, wordName: 'cat', paraphrase: '猫' },
    ],
  })),
  pkAnswerItemVOS: robotPicks?.map((answer) => ({ answer })),
})

function openGamePage(query: string, startSound: Promise<unknown> = Promise.resolve()) {
  const { page, went } = createTestPage<BattleQuery>(`pk/game?${query}`)
  const playedSounds: string[] = []
  const note = (sound: string) => () => void playedSounds.push(sound)
  const sounds = { word: note('word'), right: note('right'), wrong: note('wrong'), music: note('music') }
  const battle = runOnPage(page as Page, () => startBattle(page, { ...sounds, start: () => startSound, stopMusic() {}, stopAll() {} }))
  page.becomeReady(null, null)
  return {
    ...battle,
    page,
    went,
    playedSounds,
    // Reads the contest at the time of the call, because in an invite room it doesn't exist until
    // the match data arrives.
    contestState: () => battle.contest.value!.state,
    tap: (index: number) => battle.contest.value!.handleOptionClick(index),
    async leaveApp(ms: number, timersStop = false) {
      page.events.emit('hide')
      // `setSystemTime` moves the clock without running timers, as when the phone suspends the
      // app. `advanceTime` lets the timers run during the absence.
      if (timersStop) vi.setSystemTime(Date.now() + ms)
      else await advanceTime(ms)
      page.events.emit('show')
    },
  }
}

/** Opens a quick battle as the match page does, and lets `after` milliseconds pass: by default until the first question. */
async function startQuickBattle(match = matchOf(3), after = 3000, startSound?: Promise<unknown>) {
  const client = createPkWebSocket({ url: 'ws://battle' })
  client.connect()
  latestSocket().open()
  // The connection and the match data must be in the store before the page opens, since the quick
  // battle takes both from there.
  usePkStore().setPkWebSocket(client)
  usePkStore().setMatchData(match)
  const battle = openGamePage('pkModal=quick', startSound)
  await advanceTime(after)
  // `server` is the socket at this moment. After a `drop`, the app connects with a new one, which
  // a test has to get from `latestSocket()`.
  return { ...battle, server: latestSocket() }
}

/**
 * `score` is the opponent's total, which equals the points of the first answer. Later answers need
 * their own total, such as 8 points and 18 in total.
 */
const opponentAnswers = (addScore: number, score = addScore, wordId: number | string = 1) =>
  latestSocket().sendToApp(3006, { PkProgress: { addScore, score, wordId } })
const submitted = () => vi.mocked(submitPk).mock.lastCall![0]

describe('the contest', () => {
  test('two people play to the end; the connection is closed before the result is submitted', async () => {
    const { contestState, tap, server, went, playedSounds } = await startQuickBattle(matchOf(2))
    // Writes the submission into `went`, so that one list proves the order: last frame, closed
    // connection, request, result page.
    vi.mocked(submitPk).mockImplementation(async () => went.push(`posted after ${server.codes.at(-1)}, closed: ${server.isClosed}`))
    await advanceTime(2100)
    tap(RIGHT)
    // A second tap on an answered question is ignored. The sound "wrong" in the expected list
    // comes from the time-out of question 2, as its place after "music" shows.
    tap(WRONG)
    opponentAnswers(0)
    await advanceTime(500)
    expect(contestState()).toMatchObject({
      step: 'turning',
      currentQuestionIndex: 1,
      questionTimer: 0,
      flashes: { myPoints: 9, lastBanner: 1 },
    })
    // While the page is turning, neither this tap nor the repeated answer to word 1 may count for
    // question 2. Its record below shows no answer from the learner, and 8 points after 6000 ms
    // for the opponent.
    tap(RIGHT)
    opponentAnswers(10)
    await advanceTime(500 + 6000)
    opponentAnswers(8, 8, 2)
    await advanceTime(4000 + 500)

    expect(playedSounds).toEqual(['right', 'music', 'wrong'])
    expect(server.sent[0]).toBe(
      '{"code":3006,"mode":1,"bookId":41,"userId":7,"toId":9,"toRole":"user","gradeId":3,"roomNo":"5","data":{"wordId":1,"score":9,"addScore":9,"combo":1,"questionNo":1}}',
    )
    // The opponent's message carries points but no chosen option, so the text is derived: 0 points
    // give the wrong option "dog", 8 points the right one "cat". A question that times out costs
    // the full 10000 ms.
    expect(submitted()).toEqual({
      ...{ type: 1, roomNo: '5', userId1: 7, player1Type: 1, userId2: 9, player2Type: 1 },
      answers1: [
        { wordId: 1, score: 9, answer: 'cat', costTime: 2100, questionNo: 1 },
        { wordId: 2, score: 0, addScore: 0, answer: '', costTime: 10000 },
      ],
      answers2: [
        { wordId: 1, wordName: 'cat', score: 0, isCorrect: false, answer: 'dog', correctAnswer: 'cat', costTime: 2100 },
        { wordId: 2, wordName: 'cat', score: 8, isCorrect: true, answer: 'cat', correctAnswer: 'cat', costTime: 6000 },
      ],
    })
    expect(went).toEqual(['posted after 3009, closed: true', '/pk/result?roomNo=5'])
    expect(getStored('gameStauts')).toBe('')
  })

  test('a combo shows from the second right answer in a row', async () => {
    const { contestState, tap } = await startQuickBattle(matchOf(6))
    const combos = []
    // The wrong answer ends the row, so the fourth answer starts again at one and shows nothing.
    // The opponent answers too, because the next question comes a second after both have answered.
    for (const [index, option] of [RIGHT, RIGHT, WRONG, RIGHT, RIGHT].entries()) {
      tap(option)
      combos.push(contestState().flashes.combo)
      opponentAnswers(0, 0, index + 1)
      await advanceTime(1000)
    }
    expect(combos).toEqual([0, 2, 0, 0, 2])
  })

  test('the robot gives the answers of the match data, and a wrong one where there is none', async () => {
    vi.spyOn(Math, 'random').mockReturnValue(0.6)
    // The second pick, "马", is no option of its question, so the robot ends with an empty answer
    // and no points.
    const { tap, playedSounds } = await startQuickBattle(matchOf(2, { playerType: ROBOT, model: 2 }, ['猫', '马']))
    tap(WRONG)
    // The robot answers question 1 after 3000 ms, the page turns for 1000, question 2 times out
    // after 10000, and the result follows 500 later.
    await advanceTime(3000 + 1000 + 10000 + 500)
    expect(playedSounds).toEqual(['word', 'wrong', 'music', 'word'])
    expect(submitted().answers2).toEqual([
      { wordId: 1, wordName: 'cat', score: 9, addScore: 9, isCorrect: true, answer: '猫', correctAnswer: '猫', costTime: 3000 },
      { wordId: 2, wordName: 'cat', score: 0, addScore: 0, isCorrect: false, answer: '', correctAnswer: '猫', costTime: 10000 },
    ])
  })

  test('numbers that the server sends as text mean the same', async () => {
    // Turns `"id":9` into `"id":"9"` for the numbers in the match. The expected mode and score are
    // real numbers, so text that slips through fails the test.
    const match = JSON.parse(JSON.stringify(matchOf(1, { playerType: ROBOT }, ['狗'])).replace(/:(\d+)/g, ':"$1"')) as PkMatchData
    const { contestState, tap, contest } = await startQuickBattle(match)
    tap(RIGHT)
    await advanceTime(5000)
    expect([contest.value!.mode, contestState()]).toMatchObject([1, { myScore: 10, opponentAnswered: true }])
  })

  test('the first question waits at most five seconds for the start sound, and an answer received before it counts', async () => {
    // The start sound never ends here. At 4999 ms the countdown stands at 0 and still waits, and
    // one millisecond later the question begins. The opponent's early answer is then recorded with
    // a `costTime` of 0.
    const { contestState, tap } = await startQuickBattle(matchOf(1), 4999, new Promise(() => {}))
    opponentAnswers(10)
    expect(contestState()).toMatchObject({ step: 'countdown', countdownNum: 0, opponentScore: 10 })
    await advanceTime(1)
    tap(RIGHT)
    await advanceTime(500)
    expect(submitted().answers2[0]!.costTime).toBe(0)
  })

  test('after the last question, nobody loses the battle by leaving, even if its result is not submitted yet', async () => {
    // An empty object isn't a refusal, so the result stays "unsent" and is submitted again when
    // the learner returns.
    vi.mocked(submitPk).mockRejectedValueOnce({})
    const { tap, leaveApp, handIn, exitForm, handleBack, went } = await startQuickBattle(matchOf(1))
    // Opens the exit form during the battle. The form must be gone once the last question is over.
    await handleBack()
    tap(RIGHT)
    opponentAnswers(10)
    await advanceTime(500)
    expect([handIn.note, exitForm.value, went]).toEqual(['unsent', undefined, []])
    // Twice the ten seconds that would end a running battle against a person.
    await leaveApp(20000)
    await advanceTime(0)
    expect(went).toEqual(['/pk/result?roomNo=5'])
    const [first, second] = vi.mocked(submitPk).mock.calls.map((call) => call.slice(0, 2))
    // The second request must carry the same data as the first, so that nothing from the absence
    // changes the result.
    expect(second).toEqual(first)
    await handleBack()
    expect([went.at(-1), vi.mocked(cleanRoom).mock.calls]).toEqual([HOME, []])
  })

  test.each([
    [1, ['/pk/result?roomNo=5']],
    [0, []],
  ])('of a refused battle with %i counted questions, these results open: %j', async (count, results) => {
    const detail: Partial<PkBattleDetail> = { roomNo: '5', questionRecordList: Array(count).fill({}) }
    vi.mocked(submitPk).mockRejectedValueOnce(refusalOf({}))
    // The refusal comes 500 ms after the last answer and the battle's details 2000 later. The
    // second try at 1600 thus falls into the wait, and the check at 2600 comes after it.
    vi.mocked(getRoomBattleDetail).mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 2000, detail)))
    const { tap, handIn, went } = await startQuickBattle(matchOf(1))
    tap(RIGHT)
    opponentAnswers(10)
    await advanceTime(1600)
    // A second try would be refused, too, and a message would say so over the result.
    await handIn.again()
    await advanceTime(1000)
    expect([vi.mocked(submitPk).mock.calls.length, handIn.note === 'refused', went]).toEqual([1, !count, results])
  })
})

describe('late or lost messages', () => {
  // A message names the points of one answer and the total. From 8 points and a total of 18, the
  // lost answer must have had 10, so it can be filled in. Unknown words are matched to the
  // questions in the order of their arrival.
  test.each<[string, [points: number, total: number, wordId: number | string][]]>([
    [
      'arrives before its question',
      [
        [10, 10, 1],
        [8, 18, 2],
      ],
    ],
    ['arrives after a lost one', [[8, 18, 2]]],
    ['arrives after a lost one, with the id as text,', [[8, 18, '2']]],
    [
      'names an unknown word',
      [
        [10, 10, 98],
        [8, 18, 99],
      ],
    ],
  ])('an answer that %s counts', async (_, answers) => {
    const { contestState, tap } = await startQuickBattle(matchOf(2))
    tap(RIGHT)
    for (const [points, total, wordId] of answers) opponentAnswers(points, total, wordId)
    // The answer to question 2 may already be there, but the score on the screen stays at 10 until
    // its turn.
    expect(contestState()).toMatchObject({ step: 'answered', opponentScore: 10 })
    await advanceTime(1000)
    tap(RIGHT)
    await advanceTime(500)
    expect(submitted().answers2.map(({ score }) => score)).toEqual([10, 8])
  })

  test.each([
    [1, 2],
    [98, 99],
  ])('an answer that arrives twice counts once (word ids %i and %i)', async (firstId, secondId) => {
    const { tap } = await startQuickBattle(matchOf(2))
    opponentAnswers(10, 10, firstId)
    // The same message again must not fill question 2, even if its word is unknown and could
    // belong to any question. The later answer with the total 18 does.
    opponentAnswers(10, 10, firstId)
    tap(RIGHT)
    await advanceTime(1000)
    tap(RIGHT)
    opponentAnswers(8, 18, secondId)
    await advanceTime(500)
    expect(submitted().answers2.map(({ score }) => score)).toEqual([10, 8])
  })

  test('an opponent who returns to the app has time for the whole question', async () => {
    const { tap, exitForm, server } = await startQuickBattle()
    server.sendToApp(3010)
    tap(RIGHT)
    await advanceTime(9000)
    server.sendToApp(3011)
    // The limit starts anew with the return: 18 seconds from then on. Without the absence, it
    // would have ended 15 seconds after the tap, the question's ten and five more.
    await advanceTime(17999)
    expect(exitForm.value).toBeUndefined()
    await advanceTime(1)
    expect(exitForm.value).toBe('fled')
  })

  test('after the page was suspended, it waits for late messages before it reports that the opponent left', async () => {
    const { tap, exitForm, contestState, server } = await startQuickBattle()
    tap(RIGHT)
    server.sendToApp(3010)
    // The clock jumps past the ten-second limit while no timer runs. The opponent's return and
    // answer come even later and must still count.
    vi.setSystemTime(Date.now() + 20000)
    await advanceTime(10000)
    server.sendToApp(3011)
    opponentAnswers(10)
    await advanceTime(10000)
    expect([exitForm.value, contestState().currentQuestionIndex]).toEqual([undefined, 1])
  })

  test('without a connection, the learner is offline rather than the opponent gone, and keeps the entry fee', async () => {
    const { tap, exitForm, confirmExit, server } = await startQuickBattle()
    tap(RIGHT)
    await advanceTime(14000)
    // Without the break, the opponent would count as gone at 15000 ms. The connection is lost at
    // 14000, so that moment passes without a form, and the learner is offline ten seconds after
    // the loss.
    server.drop()
    await advanceTime(9999)
    expect(exitForm.value).toBeUndefined()
    await advanceTime(1)
    expect(exitForm.value).toBe('offline')
    latestSocket().open()
    await confirmExit()
    // The new connection still gets the frame that ends the battle, with `deduct` 0.
    expect(latestSocket().frames.at(-1)).toMatchObject({ code: 3007, deduct: 0 })
  })

  test('the message that the learner has returned is sent again if the connection was broken', async () => {
    const { leaveApp, server } = await startQuickBattle()
    await leaveApp(2000, true)
    server.drop()
    await advanceTime(200)
    latestSocket().open()
    // The new socket gets 3011 again, but not 3010: the learner is no longer away.
    expect([server.codes, latestSocket().codes]).toEqual([[3010, 3011], [3011]])
  })

  test('if the connection broke during the search, the game page tells the opponent that the learner is there', async () => {
    const client = createPkWebSocket({ url: 'ws://battle' })
    client.connect()
    latestSocket().open()
    latestSocket().drop()
    await advanceTime(3000)
    latestSocket().open()
    usePkStore().setPkWebSocket(client)
    usePkStore().setMatchData(matchOf(3))
    openGamePage('pkModal=quick')
    // A quick battle whose connection never broke sends nothing at this point, so the frame comes
    // from the break before the page opened.
    expect(latestSocket().codes).toEqual([3011])
  })

  test('the last answer is sent even if the connection broke before it', async () => {
    const { tap, server, went } = await startQuickBattle(matchOf(1))
    opponentAnswers(10)
    server.drop()
    tap(RIGHT)
    // The result page opens without waiting for the connection. Once the new socket opens, it
    // still sends the answer and then 3009, and closes.
    await advanceTime(500)
    latestSocket().open()
    expect([went, latestSocket().codes, latestSocket().isClosed]).toEqual([['/pk/result?roomNo=5'], [3006, 3009], true])
  })
})

describe('breaking off', () => {
  test('a learner who was in another app since the battle began is offline, rather than the opponent gone', async () => {
    const { exitForm, page } = openGamePage('roomNo=5&pkModal=pk&model=1')
    latestSocket().open()
    // The learner leaves before the match data arrives, so the time away has to count from the
    // start of the battle.
    page.events.emit('hide')
    latestSocket().sendToApp(3003, matchOf(3))
    await advanceTime(25000)
    page.events.emit('show')
    expect([exitForm.value, latestSocket().codes.slice(-2)]).toEqual(['offline', [3011, 3015]])
  })

  test('a battle against the robot can go on after another window has ended a battle', async () => {
    const { contestState, tap, exitForm, page, hideExitModal } = await startQuickBattle(
      matchOf(3, { playerType: ROBOT }, ['猫', '猫', '猫']),
    )
    page.events.emit('hide')
    // Clears the stored status, as the end of a battle in another window does. The learner is told
    // of it, but can close the form and play on.
    storeGameStauts('')
    page.events.emit('show')
    expect(exitForm.value).toBe('offline')
    hideExitModal()
    tap(RIGHT)
    await advanceTime(6000)
    expect(contestState().currentQuestionIndex).toBe(1)
  })

  test.each([
    ['a person', PERSON, 'offline', 0],
    ['a robot', ROBOT, undefined, 3],
  ] as const)('a battle against %s after the phone has closed the app', async (_, playerType, form, countdownNum) => {
    usePkStore().setMatchData(matchOf(3, { playerType }, ['猫', '猫', '猫']))
    // The store holds match data but no connection, as after a restart. A person can't be reached
    // any more, so the battle doesn't start. The robot needs no connection, so its countdown
    // begins at 3.
    const { exitForm, contestState } = openGamePage('pkModal=quick')
    expect([exitForm.value, contestState().countdownNum]).toEqual([form, countdownNum])
  })

  // The opponent has the rest of the question and five seconds more: 7 + 5 = 12 seconds after an
  // answer at 3 seconds, and 0 + 5 after a time-out.
  test.each([
    ['an answer with 7 s left', 3000, 12000],
    ['a time-out', 10000, 5000],
  ])('after %s, an opponent who does not answer counts as gone, and leaving costs nothing', async (_, answerTime, waitTime) => {
    const { tap, exitForm, hideExitModal, confirmExit, server, went } = await startQuickBattle()
    await advanceTime(answerTime)
    tap(RIGHT)
    await advanceTime(waitTime - 1)
    expect(exitForm.value).toBeUndefined()
    await advanceTime(1)
    // Unlike the question whether to leave, this form can't be dismissed: the battle is over.
    hideExitModal()
    expect(exitForm.value).toBe('fled')
    await confirmExit()
    expect([server.frames.at(-1), went]).toMatchObject([{ code: 3007, deduct: 0, type: 1 }, [HOME]])
  })

  test('going back needs a confirmation, and costs the entry fee', async () => {
    const { page, exitForm, hideExitModal, handleBack, confirmExit, server } = await startQuickBattle()
    expect(page.events.offer('backPress')).toBe(true)
    expect(exitForm.value).toBe('inBattle')
    hideExitModal()
    expect(exitForm.value).toBeUndefined()
    await handleBack()
    await confirmExit()
    page.end()
    await advanceTime(60000)
    // The list has a single frame, so neither the end of the page nor a timer that is still
    // running sends a second one.
    expect(server.frames).toMatchObject([{ code: 3008, deduct: 1, type: 1, toId: 9 }])
  })

  test('after the opponent has left, answers do not count and nothing is sent', async () => {
    const { tap, exitForm, confirmExit, server } = await startQuickBattle()
    server.sendToApp(3008)
    tap(RIGHT)
    await advanceTime(30000)
    expect(exitForm.value).toBe('fled')
    await confirmExit()
    // Not even the exit is reported, as the opponent has already ended the battle.
    expect([server.sent, server.isClosed]).toEqual([[], true])
  })

  test('an opponent may be in another app for less than ten seconds', async () => {
    const { exitForm, server } = await startQuickBattle(matchOf(3), 0)
    server.sendToApp(3010)
    // Absences don't add up: 9 seconds and then 4 are more than ten together, but the second one
    // starts a new limit. It began at 10 seconds, so it ends the battle at 20, and an answer
    // during it doesn't extend it.
    await advanceTime(9000)
    server.sendToApp(3011)
    await advanceTime(1000)
    server.sendToApp(3010)
    await advanceTime(4000)
    expect(exitForm.value).toBeUndefined()
    opponentAnswers(10)
    await advanceTime(6000)
    expect(exitForm.value).toBe('fled')
  })

  test.each([false, true])(
    'time in another app counts for the question only once (timers stop: %s), and ten seconds of it end the battle',
    async (timersStop) => {
      const { contestState, leaveApp, exitForm, server } = await startQuickBattle()
      await advanceTime(2000)
      await leaveApp(5000, timersStop)
      // 2 seconds in the app and 5 outside leave 3 of the question's 10. The next 4 seconds use
      // them up. The values must be the same whether or not the timers ran meanwhile.
      expect(contestState()).toMatchObject({ questionTimer: 3, isAnswered: false })
      await leaveApp(4000, timersStop)
      expect(contestState()).toMatchObject({ questionTimer: 0, isAnswered: true })
      opponentAnswers(10)
      await leaveApp(10000, timersStop)
      expect([exitForm.value, server.codes.slice(-2), server.isClosed]).toEqual(['offline', [3011, 3008], true])
      expect(server.sent.at(-1)).toMatch(/"roomNo":"5","deduct":0}$/)
    },
  )

  test.each([
    [9000, undefined],
    [10000, 'offline'],
  ])('a battle may begin while the learner is in another app, if they return within ten seconds (%i ms)', async (away, form) => {
    // The app is in the background before the page opens, so no `hide` event tells the battle
    // about it. It must ask for the state itself.
    setForeground(false)
    const { page, server, exitForm } = await startQuickBattle(matchOf(3), away)
    setForeground(true)
    page.refresh()
    expect([server.codes.slice(0, 2), exitForm.value]).toEqual([[3010, 3011], form])
  })

  test('a battle against the robot goes on after any time in another app', async () => {
    const { leaveApp, exitForm, contestState } = await startQuickBattle(matchOf(3, { playerType: ROBOT }, ['猫', '猫', '猫']))
    await leaveApp(12000)
    // The question times out after 10 seconds and the page turns for one more, so question 2 is
    // shown at 12.
    expect([exitForm.value, contestState().currentQuestionIndex]).toEqual([undefined, 1])
  })
})

describe('an invite room', () => {
  async function openRoom() {
    const battle = openGamePage('pkModal=pk&model=2')
    // Lets the request that creates the room finish before the owner shares it.
    await advanceTime(0)
    battle.room!.shareBtn()
    // Sharing twice must neither open a second connection nor announce the room again.
    battle.room!.shareBtn()
    latestSocket().open()
    return { ...battle, server: latestSocket() }
  }

  test('that nobody joins ends after 90 seconds', async () => {
    const { server, went } = await openRoom()
    await advanceTime(90000)
    expect([went, FakeSocket.all.length]).toEqual([[HOME], 1])
    // Comparing the raw text also fixes the order of the fields and their types: `mode` is a
    // number in the first frame and text in the second.
    expect(server.sent).toEqual([
      '{"code":3012,"mode":2,"bookId":41,"userId":7,"gradeId":3,"roomNo":"5"}',
      '{"code":3015,"mode":"2","bookId":41,"userId":7,"toId":0,"toRole":"user","gradeId":3,"roomNo":"5","deduct":1,"type":2}',
    ])
  })

  test('is cleaned when its owner goes back, also after having been away, and this costs nothing', async () => {
    const { leaveApp, handleBack, page, went } = await openRoom()
    await leaveApp(10000)
    latestSocket().open()
    // Two taps on "back" at once clean the room a single time, and the end of the page adds no
    // further request.
    await Promise.all([handleBack(), handleBack()])
    page.end()
    expect([vi.mocked(cleanRoom).mock.calls, went, latestSocket().codes]).toEqual([[[{ roomNo: '5' }]], [HOME], [3012]])
  })

  test('whose owner took long to choose a classmate opens again, and its battle works', async () => {
    const { leaveApp, server, exitForm, tap, contestState } = await openRoom()
    await leaveApp(10000)
    // After ten seconds away, the old connection closes the room free of charge. The return opens
    // a new one, on which the battle then runs.
    expect(server.frames.at(-1)).toMatchObject({ code: 3015, deduct: 0 })
    latestSocket().open()
    expect(latestSocket().codes).toEqual([3012])
    latestSocket().sendToApp(3003, matchOf(3))
    await advanceTime(3000)
    tap(RIGHT)
    opponentAnswers(10)
    await advanceTime(1000)
    expect([exitForm.value, contestState().currentQuestionIndex]).toEqual([undefined, 1])
  })

  test('whose battle begins while the owner is in another app gives them ten seconds from then on', async () => {
    const { page, server, exitForm } = await openRoom()
    page.events.emit('hide')
    await advanceTime(9000)
    server.sendToApp(3003, matchOf(3))
    // The owner is away for 18 seconds, but only 9 of them belong to the battle.
    await advanceTime(9000)
    page.events.emit('show')
    expect([exitForm.value, server.codes]).toEqual([undefined, [3012, 3010, 3011]])
  })

  test.each([
    ['a classmate', PERSON, 'offline', ''],
    ['a robot', ROBOT, undefined, 'playing'],
  ] as const)('is entered by its guest; a broken connection in a battle against %s', async (_, playerType, form, status) => {
    const { exitForm } = openGamePage('roomNo=5&pkModal=pk&model=1')
    latestSocket().open()
    expect(latestSocket().codes).toEqual([3012, 3016])
    latestSocket().sendToApp(3003, matchOf(3, { playerType }))
    await advanceTime(3000)
    latestSocket().drop()
    // Against a person, a broken connection ends a battle from a room at once, whereas a quick
    // battle waits ten seconds. Against the robot, the stored status stays "playing".
    expect([exitForm.value, getStored('gameStauts')]).toEqual([form, status])
  })

  // A refused guest is sent home. One who has to sign in stays on the page, so the battle must not
  // navigate by itself.
  test.each([
    ['is refused', refusalOf({}), [HOME]],
    ['has to sign in', { statusCode: 200, data: { code: 2004 } }, []],
  ])('whose guest %s', async (_, failure, expected) => {
    vi.mocked(joinRoom).mockRejectedValue(failure)
    const { went } = openGamePage('roomNo=5&pkModal=pk&model=1')
    await advanceTime(1000)
    expect(went).toEqual(expected)
  })

  test('that expires while another page covers it does not end a later battle', async () => {
    const { page } = openGamePage('pkModal=pk&model=1')
    page.onTop.value = false
    // The room has 5 seconds left when the quick battle starts. The 3 seconds of its countdown and
    // 5 more pass the limit of 90, and the new connection must stay open.
    await advanceTime(85000)
    const { server } = await startQuickBattle()
    await advanceTime(5000)
    expect(server.isClosed).toBe(false)
  })

  test('that its owner closes sends the waiting guest home', async () => {
    const { went } = openGamePage('roomNo=5&pkModal=pk&model=1')
    latestSocket().sendToApp(3015)
    await advanceTime(1000)
    expect(went).toEqual([HOME])
  })
})
