import { shallowReactive } from 'vue'
import { vocabTeststart, vocabTestsubmit, type VocabTestChoice, type VocabTestTurn } from '@/api/vocabTest'
import { isRefusal } from '@/http/messages'
import { usePage } from '@/phone/pages'
import { newKey } from '@/shared/errands/journal'
import { useSounds } from '@/shared/study/sounds'
import { answerTo, choicesOf, isQuestion, UNANSWERED, type Question } from './answers'

const SECONDS = 10
const REVEALED_FOR = 1000

interface VocabularyTest {
  /** 'failed': the network lost the start or an answer, which can be sent again. */
  step: 'waiting' | 'asking' | 'revealing' | 'failed' | 'done'
  question?: Question
  choices: VocabTestChoice[]
  /** What was answered to the question, by the child or by the clock. */
  answer?: VocabTestChoice
  seconds: number
  resultLevel?: string
}

/** Takes a child through the test, from the first word to the level reached. */
export function useVocabularyTest() {
  const page = usePage()
  const voice = useSounds({ whenHidden: 'play' })
  const test: VocabularyTest = shallowReactive({ step: 'waiting', choices: [], seconds: SECONDS })
  let ticking: ReturnType<typeof setInterval> | undefined
  /** Of the answer: sent again, it counts once. */
  let key = ''

  function startClock() {
    test.seconds = SECONDS
    ticking = page.every(1000, () => {
      test.seconds--
      if (test.seconds) return
      stopClock()
      answer(UNANSWERED)
    })
  }

  function stopClock() {
    clearInterval(ticking)
    ticking = undefined
  }

  /** Nothing when the request failed or the page has gone meanwhile. */
  async function receive(request: Promise<VocabTestTurn>) {
    try {
      const turn = await request
      if (!turn.finished && !isQuestion(turn)) throw new Error('a turn without a word')
      if (page.alive) return turn
    } catch (error) {
      console.warn('the vocabulary test stands still', error)
      // What was refused once is refused again.
      if (isRefusal(error)) key = newKey()
      stopClock()
      test.step = 'failed'
    }
  }

  /** The time for the first word runs from here on, not from its arrival. */
  async function start() {
    test.step = 'waiting'
    startClock()
    const turn = await receive(vocabTeststart())
    if (turn) show(turn)
  }

  function answer(choice: VocabTestChoice) {
    if (test.step !== 'asking') return
    test.answer = choice
    key = newKey()
    void submit()
  }

  async function submit() {
    if (!test.question || !test.answer) return
    test.step = 'revealing'
    const turn = await receive(vocabTestsubmit(answerTo(test.question, test.answer), key))
    if (!turn) return
    stopClock()
    test.seconds = SECONDS
    await page.pause(REVEALED_FOR)
    show(turn)
  }

  function show(turn: VocabTestTurn) {
    if (!isQuestion(turn)) {
      stopClock()
      Object.assign(test, { step: 'done', resultLevel: turn.resultLevel })
      return
    }
    Object.assign(test, { step: 'asking', question: turn, choices: choicesOf(turn), answer: undefined })
    // A first word that took too long has a time of its own.
    if (!ticking) startClock()
    voice.stop()
    const sound = turn.currentWord.wordAudioVo?.url
    if (sound) void voice.play(sound)
  }

  function sendAgain() {
    if (test.step === 'failed') void (test.answer ? submit() : start())
  }

  void start()

  return {
    test,
    sendAgain,
    /** A tap on a meaning. After a failure any tap sends again what was lost. */
    choose: (choice: VocabTestChoice) => (test.step === 'failed' ? sendAgain() : answer(choice)),
  }
}
