import { beforeEach, describe, expect, test, vi } from 'vitest'
import { cleanRoom, createRoomQuestion, joinRoom, submitPk } from '@/api/pk'
import { refusalOf } from '@/http/messages'
import { setForeground, type Page } from '@/phone/pages'
import { getStored } from '@/phone/storage'
import { runOnPage } from '@/phone/testing'
import { storeGameStauts, usePkStore } from '@/store/pk'
import { PERSON, ROBOT, type PkMatchData, type PkPlayer } from '@/store/pkMatch'
import { createPkWebSocket } from '../socket/pkWebSocket'
import { FakeSocket, latestSocket, pageAt, pass, setScene } from '../socket/testing'
import { startBattle, type BattleQuery } from './battle'

vi.mock('@/api/pk', () => ({
  cleanRoom: vi.fn(),
  createRoomQuestion: vi.fn(),
  joinRoom: vi.fn(),
  submitPk: Object.assign(vi.fn(), { kind: 'work', requestOf: (data: unknown) => ({ url: '/pk/submit', data }) }),
}))

beforeEach(() => {
  vi.resetAllMocks()
  setScene()
  storeGameStauts(true)
  vi.mocked(createRoomQuestion).mockResolvedValue({ roomNo: '5' })
  vi.mocked(cleanRoom).mockResolvedValue(null)
})

const HOME = '/pk/index'
const [WRONG, RIGHT] = [0, 1]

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

function open(query: string, startSound: Promise<unknown> = Promise.resolve()) {
  const { page, went } = pageAt<BattleQuery>(`pk/game?${query}`)
  const heard: string[] = []
  const note = (sound: string) => () => void heard.push(sound)
  const sounds = { word: note('word'), right: note('right'), wrong: note('wrong'), music: note('music') }
  const battle = runOnPage(page as Page, () => startBattle(page, { ...sounds, start: () => startSound, stopMusic() {}, stopAll() {} }))
  page.becomeReady(null, null)
  return {
    ...battle,
    page,
    went,
    heard,
    now: () => battle.contest.value!.state,
    tap: (index: number) => battle.contest.value!.handleOptionClick(index),
    async away(ms: number, timersStand = false) {
      page.events.emit('hide')
      if (timersStand) vi.setSystemTime(Date.now() + ms)
      else await pass(ms)
      page.events.emit('show')
    },
  }
}

/** A quick battle as the match page hands it over, `after` so many milliseconds: by default at its first question. */
async function quick(match = matchOf(3), after = 3000, startSound?: Promise<unknown>) {
  const client = createPkWebSocket({ url: 'ws://battle' })
  client.connect()
  latestSocket().open()
  usePkStore().setPkWebSocket(client)
  usePkStore().setMatchData(match)
  const battle = open('pkModal=quick', startSound)
  await pass(after)
  return { ...battle, server: latestSocket() }
}

const opponentScores = (addScore: number, score = addScore, wordId = 1) =>
  latestSocket().say(3006, { PkProgress: { addScore, score, wordId } })
const submitted = () => vi.mocked(submitPk).mock.lastCall![0]

describe('the contest', () => {
  test('two people play it through; the connection ends before the result is posted', async () => {
    const { now, tap, server, went, heard } = await quick(matchOf(2))
    vi.mocked(submitPk).mockImplementation(async () => went.push(`posted after ${server.codes.at(-1)}, closed: ${server.isClosed}`))
    await pass(2100)
    tap(RIGHT)
    tap(WRONG)
    opponentScores(0)
    await pass(500)
    expect(now()).toMatchObject({ step: 'turning', currentQuestionIndex: 1, questionTimer: 0, flashes: { myPoints: 9, lastBanner: 1 } })
    tap(RIGHT)
    opponentScores(10)
    await pass(500 + 6000)
    opponentScores(8, 8, 2)
    await pass(4000 + 500)

    expect(heard).toEqual(['right', 'music', 'wrong'])
    expect(server.sent[0]).toBe(
      '{"code":3006,"mode":1,"bookId":41,"userId":7,"toId":9,"toRole":"user","gradeId":3,"roomNo":"5","data":{"wordId":1,"score":9,"addScore":9,"combo":1,"questionNo":1}}',
    )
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
    const { now, tap } = await quick(matchOf(6))
    const combos = []
    for (const [index, option] of [RIGHT, RIGHT, WRONG, RIGHT, RIGHT].entries()) {
      tap(option)
      combos.push(now().flashes.combo)
      opponentScores(0, 0, index + 1)
      await pass(1000)
    }
    expect(combos).toEqual([0, 2, 0, 0, 2])
  })

  test('the robot plays its picks, and is wrong where it has none', async () => {
    vi.spyOn(Math, 'random').mockReturnValue(0.6)
    const { tap, heard } = await quick(matchOf(2, { playerType: ROBOT, model: 2 }, ['猫', '马']))
    tap(WRONG)
    await pass(3000 + 1000 + 10000 + 500)
    expect(heard).toEqual(['word', 'wrong', 'music', 'word'])
    expect(submitted().answers2).toEqual([
      { wordId: 1, wordName: 'cat', score: 9, addScore: 9, isCorrect: true, answer: '猫', correctAnswer: '猫', costTime: 3000 },
      { wordId: 2, wordName: 'cat', score: 0, addScore: 0, isCorrect: false, answer: '', correctAnswer: '猫', costTime: 10000 },
    ])
  })

  test('a start sound that hangs is waited for five seconds, and an answer from before counts', async () => {
    const { now, tap } = await quick(matchOf(1), 4999, new Promise(() => {}))
    opponentScores(10)
    expect(now()).toMatchObject({ step: 'countdown', countdownNum: 0, opponentScore: 10 })
    await pass(1)
    tap(RIGHT)
    await pass(500)
    expect(submitted().answers2[0]!.costTime).toBe(0)
  })

  test('a battle that is over threatens nobody, though its report has not arrived yet', async () => {
    vi.mocked(submitPk).mockRejectedValueOnce({})
    const { tap, away, report, exitForm, handleBack, went } = await quick(matchOf(1))
    await handleBack()
    tap(RIGHT)
    opponentScores(10)
    await pass(500)
    expect([report.note, exitForm.value, went]).toEqual(['unsent', undefined, []])
    await away(20000)
    await pass(0)
    expect(went).toEqual(['/pk/result?roomNo=5'])
    expect(vi.mocked(submitPk).mock.calls[1]).toEqual(vi.mocked(submitPk).mock.calls[0])
    await handleBack()
    expect([went.at(-1), vi.mocked(cleanRoom).mock.calls]).toEqual([HOME, []])
  })
})

describe('two phones that hear each other late', () => {
  test.each([
    [
      'comes before its question',
      [
        [10, 10, 1],
        [8, 18, 2],
      ],
    ],
    ['follows one that was lost', [[8, 18, 2]]],
  ])('an answer that %s counts', async (_, answers) => {
    const { now, tap } = await quick(matchOf(2))
    tap(RIGHT)
    for (const [points, total, wordId] of answers) opponentScores(points!, total, wordId)
    expect(now()).toMatchObject({ step: 'answered', opponentScore: 10 })
    await pass(1000)
    tap(RIGHT)
    await pass(500)
    expect(submitted().answers2.map(({ score }) => score)).toEqual([10, 8])
  })

  test('whoever comes back has time for the whole question', async () => {
    const { tap, exitForm, server } = await quick()
    server.say(3010)
    tap(RIGHT)
    await pass(9000)
    server.say(3011)
    await pass(17999)
    expect(exitForm.value).toBeUndefined()
    await pass(1)
    expect(exitForm.value).toBe('fled')
  })

  test('a page that stood still listens before it judges', async () => {
    const { tap, exitForm, now, server } = await quick()
    tap(RIGHT)
    server.say(3010)
    vi.setSystemTime(Date.now() + 20000)
    await pass(10000)
    server.say(3011)
    opponentScores(10)
    await pass(10000)
    expect([exitForm.value, now().currentQuestionIndex]).toEqual([undefined, 1])
  })

  test('who is cut off does not blame the opponent, and pays nothing', async () => {
    const { tap, exitForm, confirmExit, server } = await quick()
    tap(RIGHT)
    await pass(14000)
    server.drop()
    await pass(9999)
    expect(exitForm.value).toBeUndefined()
    await pass(1)
    expect(exitForm.value).toBe('offline')
    latestSocket().open()
    await confirmExit()
    expect(latestSocket().frames.at(-1)).toMatchObject({ code: 3007, deduct: 0 })
  })

  test('a return that was told to a dead connection is told again at once', async () => {
    const { away, server } = await quick()
    await away(2000, true)
    server.drop()
    await pass(200)
    latestSocket().open()
    expect([server.codes, latestSocket().codes]).toEqual([[3010, 3011], [3011]])
  })

  test('a battle that the search has held up by a broken connection asks for patience', async () => {
    const client = createPkWebSocket({ url: 'ws://battle' })
    client.connect()
    latestSocket().open()
    latestSocket().drop()
    await pass(3000)
    latestSocket().open()
    usePkStore().setPkWebSocket(client)
    usePkStore().setMatchData(matchOf(3))
    open('pkModal=quick')
    expect(latestSocket().codes).toEqual([3011])
  })

  test('the last answer leaves though the connection broke before it', async () => {
    const { tap, server, went } = await quick(matchOf(1))
    opponentScores(10)
    server.drop()
    tap(RIGHT)
    await pass(500)
    latestSocket().open()
    expect([went, latestSocket().codes, latestSocket().isClosed]).toEqual([['/pk/result?roomNo=5'], [3006, 3009], true])
  })
})

describe('breaking off', () => {
  test('whoever has been behind another app since the battle began does not blame the opponent', async () => {
    const { exitForm, page } = open('roomNo=5&pkModal=pk&model=1')
    latestSocket().open()
    page.events.emit('hide')
    latestSocket().say(3003, matchOf(3))
    await pass(25000)
    page.events.emit('show')
    expect([exitForm.value, latestSocket().codes.slice(-2)]).toEqual(['offline', [3011, 3015]])
  })

  test('a battle against a robot goes on though another window has ended one', async () => {
    const { now, tap, exitForm, page, hideExitModal } = await quick(matchOf(3, { playerType: ROBOT }, ['猫', '猫', '猫']))
    page.events.emit('hide')
    storeGameStauts('')
    page.events.emit('show')
    expect(exitForm.value).toBe('offline')
    hideExitModal()
    tap(RIGHT)
    await pass(6000)
    expect(now().currentQuestionIndex).toBe(1)
  })

  test.each([
    ['a person', PERSON, 'offline', 0],
    ['a robot', ROBOT, undefined, 3],
  ] as const)('a battle against %s that the phone has closed', async (_, playerType, form, countdownNum) => {
    usePkStore().setMatchData(matchOf(3, { playerType }, ['猫', '猫', '猫']))
    const { exitForm, now } = open('pkModal=quick')
    expect([exitForm.value, now().countdownNum]).toEqual([form, countdownNum])
  })

  test.each([
    ['an answer with 7 s left', 3000, 12000],
    ['a time-out', 10000, 5000],
  ])('after %s a silent opponent has fled, and leaving costs nothing', async (_, thinking, patience) => {
    const { tap, exitForm, hideExitModal, confirmExit, server, went } = await quick()
    await pass(thinking)
    tap(RIGHT)
    await pass(patience - 1)
    expect(exitForm.value).toBeUndefined()
    await pass(1)
    hideExitModal()
    expect(exitForm.value).toBe('fled')
    await confirmExit()
    expect([server.frames.at(-1), went]).toMatchObject([{ code: 3007, deduct: 0, type: 1 }, [HOME]])
  })

  test('going back is asked about, and then costs the fee', async () => {
    const { page, exitForm, hideExitModal, handleBack, confirmExit, server } = await quick()
    expect(page.events.offer('backPress')).toBe(true)
    expect(exitForm.value).toBe('inBattle')
    hideExitModal()
    expect(exitForm.value).toBeUndefined()
    await handleBack()
    await confirmExit()
    page.end()
    await pass(60000)
    expect(server.frames).toMatchObject([{ code: 3008, deduct: 1, type: 1, toId: 9 }])
  })

  test("after the opponent's leaving nothing counts and nothing is sent", async () => {
    const { tap, exitForm, confirmExit, server } = await quick()
    server.say(3008)
    tap(RIGHT)
    await pass(30000)
    expect(exitForm.value).toBe('fled')
    await confirmExit()
    expect([server.sent, server.isClosed]).toEqual([[], true])
  })

  test('an opponent may be away for less than ten seconds', async () => {
    const { exitForm, server } = await quick(matchOf(3), 0)
    server.say(3010)
    await pass(9000)
    server.say(3011)
    await pass(1000)
    server.say(3010)
    await pass(4000)
    expect(exitForm.value).toBeUndefined()
    opponentScores(10)
    await pass(6000)
    expect(exitForm.value).toBe('fled')
  })

  test.each([false, true])('time away counts once (timers stand: %s), and ten seconds of it end the battle', async (timersStand) => {
    const { now, away, exitForm, server } = await quick()
    await pass(2000)
    await away(5000, timersStand)
    expect(now()).toMatchObject({ questionTimer: 3, isAnswered: false })
    await away(4000, timersStand)
    expect(now()).toMatchObject({ questionTimer: 0, isAnswered: true })
    opponentScores(10)
    await away(10000, timersStand)
    expect([exitForm.value, server.codes.slice(-2), server.isClosed]).toEqual(['offline', [3011, 3008], true])
    expect(server.sent.at(-1)).toMatch(/"roomNo":"5","deduct":0}$/)
  })

  test.each([
    [9000, undefined],
    [10000, 'offline'],
  ])('a battle that opens behind another app may be left for less than ten seconds (%i ms)', async (away, form) => {
    setForeground(false)
    const { page, server, exitForm } = await quick(matchOf(3), away)
    setForeground(true)
    page.refresh()
    expect([server.codes.slice(0, 2), exitForm.value]).toEqual([[3010, 3011], form])
  })

  test('a robot waits however long one is away', async () => {
    const { away, exitForm, now } = await quick(matchOf(3, { playerType: ROBOT }, ['猫', '猫', '猫']))
    await away(12000)
    expect([exitForm.value, now().currentQuestionIndex]).toEqual([undefined, 1])
  })
})

describe('a room', () => {
  async function inviting() {
    const battle = open('pkModal=pk&model=2')
    await pass(0)
    battle.room!.shareBtn()
    battle.room!.shareBtn()
    latestSocket().open()
    return { ...battle, server: latestSocket() }
  }

  test('that nobody joins ends after 90 seconds', async () => {
    const { server, went } = await inviting()
    await pass(90000)
    expect([went, FakeSocket.all.length]).toEqual([[HOME], 1])
    expect(server.sent).toEqual([
      '{"code":3012,"mode":2,"bookId":41,"userId":7,"gradeId":3,"roomNo":"5"}',
      '{"code":3015,"mode":"2","bookId":41,"userId":7,"toId":0,"toRole":"user","gradeId":3,"roomNo":"5","deduct":1,"type":2}',
    ])
  })

  test('is cleaned when its owner goes back, also after having been away', async () => {
    const { away, handleBack, went } = await inviting()
    await away(10000)
    await Promise.all([handleBack(), handleBack()])
    expect([vi.mocked(cleanRoom).mock.calls, went]).toEqual([[[{ roomNo: '5' }]], [HOME]])
  })

  test('whose owner took long to choose a chat is open again, and starts a sound battle', async () => {
    const { away, server, exitForm, tap, now } = await inviting()
    await away(10000)
    expect(server.frames.at(-1)).toMatchObject({ code: 3015, deduct: 0 })
    latestSocket().open()
    expect(latestSocket().codes).toEqual([3012])
    latestSocket().say(3003, matchOf(3))
    await pass(3000)
    tap(RIGHT)
    opponentScores(10)
    await pass(1000)
    expect([exitForm.value, now().currentQuestionIndex]).toEqual([undefined, 1])
  })

  test('whose guest comes while the owner still chooses gives the owner ten seconds from then on', async () => {
    const { page, server, exitForm } = await inviting()
    page.events.emit('hide')
    await pass(9000)
    server.say(3003, matchOf(3))
    await pass(9000)
    page.events.emit('show')
    expect([exitForm.value, server.codes]).toEqual([undefined, [3012, 3010, 3011]])
  })

  test.each([
    ['a classmate', PERSON, 'offline', ''],
    ['a robot', ROBOT, undefined, 'playing'],
  ] as const)('is entered by its guest; what a dropped connection means against %s', async (_, playerType, form, status) => {
    const { exitForm } = open('roomNo=5&pkModal=pk&model=1')
    latestSocket().open()
    expect(latestSocket().codes).toEqual([3012, 3016])
    latestSocket().say(3003, matchOf(3, { playerType }))
    await pass(3000)
    latestSocket().drop()
    expect([exitForm.value, getStored('gameStauts')]).toEqual([form, status])
  })

  test.each([
    ['is refused', refusalOf({}), [HOME]],
    ['has to sign in', { statusCode: 200, data: { code: 2004 } }, []],
  ])('whose guest %s', async (_, failure, ways) => {
    vi.mocked(joinRoom).mockRejectedValue(failure)
    const { went } = open('roomNo=5&pkModal=pk&model=1')
    await pass(1000)
    expect(went).toEqual(ways)
  })

  test('that runs out below the login page leaves a later battle alone', async () => {
    const { page } = open('pkModal=pk&model=1')
    page.onTop.value = false
    await pass(85000)
    const { server } = await quick()
    await pass(5000)
    expect(server.isClosed).toBe(false)
  })

  test('that is dissolved sends its waiting guest home', async () => {
    const { went } = open('roomNo=5&pkModal=pk&model=1')
    latestSocket().say(3015)
    await pass(1000)
    expect(went).toEqual([HOME])
  })
})
