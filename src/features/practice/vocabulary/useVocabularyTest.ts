import { shallowReactive } from 'vue'
import { vocabTeststart, vocabTestsubmit, type VocabTestChoice, type VocabTestTurn } from '@/api/vocabTest'
import { isRefusal, isRejection, refusalOf } from '@/http/messages'
import { usePage } from '@/phone/pages'
import { modal } from '@/phone/screen'
import { newKey } from '@/shared/errands/journal'
import { useSounds } from '@/shared/study/sounds'
import { answerTo, choicesOf, isQuestion, UNANSWERED, type Question } from './answers'

/** After an answer was rejected so often in a row, the app offers a new test. */
const MAX_REJECTIONS = 2
/** Thrown for a reply that neither contains the next word nor finishes the test. Counts as a refusal. */
const WITHOUT_WORD = refusalOf({ message: 'a turn without a word' })
const SECONDS_PER_WORD = 10
/** How long the right answer is shown after the child's answer. */
const REVEAL_DURATION = 1000

interface VocabularyTest {
  /** 'failed': the server has not accepted the last request, which can be sent again. */
  step: 'waiting' | 'asking' | 'revealing' | 'failed' | 'done'
  question?: Question
  choices: VocabTestChoice[]
  /** The child's answer to the question, or `UNANSWERED`. */
  answer?: VocabTestChoice
  seconds: number
  resultLevel?: string
}

/** Runs the test: loads one word after the other, and sends the answers, until the server returns the child's level. */
export function useVocabularyTest() {
  const page = usePage()
  const voice = useSounds({ whenHidden: 'play' })
  const test: VocabularyTest = shallowReactive({ step: 'waiting', choices: [], seconds: SECONDS_PER_WORD })
  let timer: ReturnType<typeof setInterval> | undefined
  /** The idempotency key of the last answer: if it is sent again, it counts only once. */
  let answerKey = ''
  /** How often in a row the server has rejected an answer, or replied without a next word. */
  let rejections = 0

  function startClock() {
    test.seconds = SECONDS_PER_WORD
    timer = page.every(1000, () => {
      test.seconds--
      if (test.seconds) return
      stopClock()
      answer(UNANSWERED)
    })
  }

  function stopClock() {
    clearInterval(timer)
    timer = undefined
  }

  /** Returns the server's turn. Undefined if the request has failed, or if the page was closed in the meantime. */
  async function receive(request: Promise<VocabTestTurn>) {
    try {
      const turn = await request
      if (!turn.finished && !isQuestion(turn)) throw WITHOUT_WORD
      rejections = 0
      if (page.alive) return turn
    } catch (error) {
      console.warn('the vocabulary test stands still', error)
      // With the same key, the server would repeat its refusal.
      if (isRefusal(error)) answerKey = newKey()
      if (isRejection(error)) rejections++
      stopClock()
      test.step = 'failed'
    }
  }

  /** Requests the first word. The clock starts at once, although the word has not arrived yet. */
  async function start() {
    test.step = 'waiting'
    startClock()
    const turn = await receive(vocabTeststart())
    if (turn) show(turn)
  }

  function answer(choice: VocabTestChoice) {
    if (test.step !== 'asking') return
    test.answer = choice
    answerKey = newKey()
    void submit()
  }

  async function submit() {
    if (!test.question || !test.answer) return
    test.step = 'revealing'
    const turn = await receive(vocabTestsubmit(answerTo(test.question, test.answer), answerKey))
    if (!turn) return
    stopClock()
    test.seconds = SECONDS_PER_WORD
    await page.pause(REVEAL_DURATION)
    show(turn)
  }

  function show(turn: VocabTestTurn) {
    if (!isQuestion(turn)) {
      stopClock()
      Object.assign(test, { step: 'done', resultLevel: turn.resultLevel })
      return
    }
    Object.assign(test, { step: 'asking', question: turn, choices: choicesOf(turn), answer: undefined })
    // For the first word, the clock already runs, unless the word took longer than `SECONDS_PER_WORD` to arrive.
    if (!timer) startClock()
    voice.stop()
    const sound = turn.currentWord.wordAudioVo?.url
    if (sound) void voice.play(sound)
  }

  /**
   * Sends the failed request again. If the server keeps rejecting the answer, offers a new test: the server may have counted the answer
   * already, and the next word was in a lost reply.
   */
  async function sendAgain() {
    if (test.step !== 'failed') return
    if (!test.answer) return start()
    await submit()
    if (rejections < MAX_REJECTIONS || !page.onTop.value) return
    const question = { title: '提示', content: '这个词一直提交不上，要重新开始测试吗？', confirmText: '重新开始', cancelText: '再试一次' }
    if ((await modal(question)) !== 'confirm' || !page.alive) return
    rejections = 0
    await start()
  }

  void start()

  return {
    test,
    sendAgain,
    /** Handles a tap on a meaning. After a failure, it sends the failed request again. */
    choose: (choice: VocabTestChoice) => void (test.step === 'failed' ? sendAgain() : answer(choice)),
  }
}
