/*
 * Runs a quiz from loading its questions to handing in the answers, or shows the last result for
 * review. `load` fetches the article and fills `questions` with unanswered copies; `choose` puts
 * an answer into the current one, and `goOn` moves on or, at the end, leads to `submit`. The
 * computed values follow from `questions` and `index`. The result is stored on the phone only
 * after the hand-in is accepted, and the review reads it from there.
 */
import { computed, reactive, shallowRef } from 'vue'
import { aiQuestionSubmit, getAiQuestion, type AiQuestionOption, type AiReadingArticle } from '@/api/aiReading'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useRecord } from '@/shared/controls/useRecord'
import { askDoneToday, type Question } from '@/shared/errands/doneToday'
import { useHandIn } from '@/shared/errands/useHandIn'
import { returnTo } from '@/shared/navigation/returnTo'
import { useStudyClock } from '@/shared/study/useStudyClock'
import { answerRecordOf, isAnswered, isQuizMode, isRight, quizKindOf, withAnswer, withoutAnswer, type QuizQuestion } from './answers'
import { formatTimeLimited, readResult, resultOf, storeResult, type ReadingQuizResult } from './result'

interface QuizQuery {
  id?: string
  mode?: string
  /** "1" if the child practises a quiz again from the list of wrong questions. */
  wrongQuestion?: string
  /** "1" to review the quiz that was handed in last. */
  ispost?: string
}

/** A quiz about an article. The child answers its questions or, with `ispost`, reviews the answers. */
export function useQuiz() {
  const page = usePage<QuizQuery>()
  const { id = '', mode = '' } = page.query
  const kind = quizKindOf(mode)
  const isPostView = Number(page.query.ispost) === 1
  const wrongQuestion = Number(page.query.wrongQuestion) ? 1 : 0
  const storedResult = isPostView ? readResult() : undefined
  const clock = useStudyClock()
  let isDoneToday: Question<boolean>
  // Set by `compose` in `submit`, so it is filled by the time `onAccepted` stores it.
  let result: ReadingQuizResult

  const submission = useHandIn(aiQuestionSubmit, `${kind.title}提交`, {
    resultOf: () => `/pkg-study/yueduloder/index?mode=${mode}&wrongQuestion=${wrongQuestion}&text=${encodeURIComponent(kind.title)}`,
    onAccepted: () => storeResult(result),
    reopens: true,
  })

  const loaded = useRecord(fetchQuestions, { log: '获取题目失败:' })
  // The stored article stands in as long as the review has no fetched one.
  const article = computed(() => loaded.data ?? storedResult?.articleData)
  const questions = shallowRef<QuizQuestion[]>([])
  const index = shallowRef(0)
  const showsExplanation = shallowRef(false)
  /** Whether the dialog is open that asks before a quiz with unanswered questions is handed in. */
  const asksToSubmit = shallowRef(false)
  const question = computed(() => questions.value[index.value])
  const hasAnswer = computed(() => !!question.value && isAnswered(question.value))
  // False while there are no questions, since 0 is not -1.
  const isLast = computed(() => index.value === questions.value.length - 1)
  const unansweredCount = computed(() => questions.value.filter(({ userAnswer }) => !userAnswer).length)
  let switchTimer: ReturnType<typeof setTimeout> | undefined

  /** Shows the questions. Goes back to the article if there are none. */
  function showQuestions(list: QuizQuestion[]) {
    questions.value = list
    if (list.length) return
    toast('暂时还没有题目哦~ ')
    page.after(800, () => void returnTo(page, `/ai-reading/introduction?id=${encodeURIComponent(id)}`))
  }

  async function fetchQuestions() {
    const answer: AiReadingArticle | null = await getAiQuestion({ id })
    // Makes sure that `load` can map over the list. An empty list passes and is handled by
    // `showQuestions`.
    if (isQuizMode(mode) && !Array.isArray(answer?.[mode])) throw new Error(`an article without ${mode}`)
    return answer
  }

  async function load() {
    await loaded.reload()
    // Without a quiz mode, the fetched article only feeds `article`, and stored questions stay as
    // they are.
    if (!loaded.data || !isQuizMode(mode)) return
    showQuestions(loaded.data[mode].map(withoutAnswer))
    isDoneToday = askDoneToday({ bookId: loaded.data.bookId, businessId: loaded.data.id, source: 3, type: kind.studyType })
  }

  function choose(option: AiQuestionOption) {
    if (isPostView || !question.value || hasAnswer.value) return
    // A turn planned by `goOn` may still be waiting if the child has moved on by `turn` meanwhile.
    // It would take them away from the question they are just answering.
    clearTimeout(switchTimer)
    // The list is replaced, not changed in place, because a `shallowRef` reacts only to a new
    // value.
    questions.value = questions.value.map((other, position) => (position === index.value ? withAnswer(other, option) : other))
    showsExplanation.value = true
  }

  function turn(step: -1 | 1) {
    if (questions.value[index.value + step]) index.value += step
    else toast(step < 0 ? '试试往后翻吧~' : '试试往前翻吧~')
    // Looks at the question that is current after the step. `goOn` closes the explanation first,
    // so it opens again here if the next question already has an answer.
    if (hasAnswer.value) showsExplanation.value = true
  }

  /** Called by the button "下一题", which is "完成答题" on the last question. */
  function goOn() {
    if (!hasAnswer.value) return toast('请先答题哦~')
    // Earlier questions can be skipped with `turn`, so some may be open although the last one is
    // answered.
    if (isLast.value) return void (unansweredCount.value ? (asksToSubmit.value = true) : submit())
    showsExplanation.value = false
    clearTimeout(switchTimer)
    // A second tap within the 50 ms replaces the timer, so the quiz moves one question, not two.
    // `isLast` is checked again because `turn` may have reached the end by then.
    switchTimer = page.after(50, () => isLast.value || turn(1))
  }

  function submit() {
    if (!article.value || submission.isFinished) return
    asksToSubmit.value = false
    // Taken once, so that the request and the stored result agree even though the clock may run
    // on.
    const [quizzed, answers, useTime] = [article.value, questions.value, clock.seconds.value]
    const work = {
      aiReadingId: quizzed.id,
      categoryType: kind.categoryType,
      useTime,
      number: answers.length,
      num: answers.filter(isRight).length,
      aiQuestionDTOList: answers.map(answerRecordOf),
      wrongQuestion,
      bookId: quizzed.bookId,
    } as const
    // `isPaid` changes the stored result, not the request: with 4 right answers, `num` is 4 either
    // way, but `truenub` is 0 if the quiz was already paid.
    const compose = (isPaid: boolean) => {
      result = resultOf(quizzed, answers, useTime, !isPaid)
      return work
    }
    void submission.finish(compose, { ask: isDoneToday })
  }

  if (storedResult?.questionsData) showQuestions(storedResult.questionsData)
  if (id && (isPostView || isQuizMode(mode))) void load()

  return reactive({
    mode,
    isPostView,
    title: isPostView ? '查看解析' : kind.title,
    time: isPostView ? formatTimeLimited(storedResult?.useTime) : clock.text,
    article,
    state: computed(() => loaded.state),
    load,
    count: computed(() => questions.value.length),
    index,
    question,
    hasAnswer,
    isLast,
    showsExplanation,
    asksToSubmit,
    unansweredCount,
    touch: clock.touch,
    choose,
    turn,
    goOn,
    submit,
    submission,
  })
}
