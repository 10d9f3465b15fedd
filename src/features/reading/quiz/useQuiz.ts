import { computed, reactive, shallowRef } from 'vue'
import { aiQuestionSubmit, getAiQuestion, type AiQuestionOption, type AiReadingArticle } from '@/api/aiReading'
import { findStudyToday } from '@/api/wordGroupRecord'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'
import { useStudyClock } from '@/shared/study/useStudyClock'
import { answered, answerRecord, isAnswered, isQuizMode, isRight, quizKindOf, unanswered, type QuizQuestion } from './answers'
import { formatTimeLimited, readResult, resultOf, storeResult } from './result'

interface QuizQuery {
  id?: string
  mode?: string
  /** "1" from the wrong-question book. */
  wrongQuestion?: string
  /** "1" for the review of the quiz that was submitted last. */
  ispost?: string
}

/** One set of an article's questions, being answered or reviewed. */
export function useQuiz() {
  const page = usePage<QuizQuery>()
  const { id = '', mode = '' } = page.query
  const kind = quizKindOf(mode)
  const isPostView = Number(page.query.ispost) === 1
  const wrongQuestion = Number(page.query.wrongQuestion) ? 1 : 0
  const stored = isPostView ? readResult() : undefined
  const clock = useStudyClock()

  const article = shallowRef<AiReadingArticle | undefined>(stored?.articleData)
  const questions = shallowRef<QuizQuestion[]>([])
  const failed = shallowRef(false)
  const place = shallowRef(0)
  const explains = shallowRef(false)
  /** Finishing asks first, as some questions have no answer. */
  const asks = shallowRef(false)
  const question = computed(() => questions.value[place.value])
  const hasAnswer = computed(() => !!question.value && isAnswered(question.value))
  const isLast = computed(() => place.value === questions.value.length - 1)
  const openCount = computed(() => questions.value.filter(({ userAnswer }) => !userAnswer).length)
  let switchTimer: ReturnType<typeof setTimeout> | undefined

  function take(list: QuizQuestion[]) {
    questions.value = list
    if (list.length) return
    toast('暂时还没有题目哦~ ')
    page.after(800, () => void page.replace(`/ai-reading/introduction?id=${id}`))
  }

  async function load() {
    const answer = await getAiQuestion({ id })
    if (!page.alive) return
    if (answer) article.value = answer
    if (isQuizMode(mode) && answer?.[mode]) take(answer[mode].map(unanswered))
    else failed.value = !isPostView
  }

  function choose(option: AiQuestionOption) {
    if (isPostView || !question.value || hasAnswer.value) return
    clearTimeout(switchTimer)
    questions.value = questions.value.with(place.value, answered(question.value, option))
    explains.value = true
  }

  function turn(step: -1 | 1) {
    if (questions.value[place.value + step]) place.value += step
    else toast(step < 0 ? '试试往后翻吧~' : '试试往前翻吧~')
    if (hasAnswer.value) explains.value = true
  }

  /** The main button. */
  function goOn() {
    if (!hasAnswer.value) return toast('请先答题哦~')
    if (isLast.value) return void (openCount.value ? (asks.value = true) : submit())
    explains.value = false
    clearTimeout(switchTimer)
    switchTimer = page.after(50, () => isLast.value || turn(1))
  }

  const submit = useSubmitOnce(async () => {
    if (!article.value) return
    const { id: aiReadingId, bookId } = article.value
    const done = await findStudyToday({ bookId, businessId: aiReadingId, source: 3, type: kind.studyType })
    const useTime = clock.seconds.value
    await aiQuestionSubmit({
      aiReadingId,
      categoryType: kind.categoryType,
      useTime,
      number: questions.value.length,
      num: questions.value.filter(isRight).length,
      aiQuestionDTOList: questions.value.map(answerRecord),
      wrongQuestion,
      bookId,
    })
    if (!page.alive) return
    storeResult(resultOf(article.value, questions.value, useTime, !done?.length))
    await page.replace(`/pkg-study/yueduloder/index?mode=${mode}&wrongQuestion=${wrongQuestion}&text=${encodeURIComponent(kind.title)}`)
  })

  if (stored?.questionsData) take(stored.questionsData)
  load().catch((error: unknown) => {
    console.error('获取题目失败:', error)
    failed.value = true
  })

  return reactive({
    mode,
    isPostView,
    title: isPostView ? '查看解析' : kind.title,
    time: isPostView ? formatTimeLimited(stored?.useTime) : clock.text,
    article,
    failed,
    count: computed(() => questions.value.length),
    place,
    question,
    hasAnswer,
    isLast,
    explains,
    asks,
    openCount,
    touch: clock.touch,
    choose,
    turn,
    goOn,
    submit,
  })
}
