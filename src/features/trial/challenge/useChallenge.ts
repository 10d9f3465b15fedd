/*
 * Runs a timed test from loading to handing in. `load` fetches the paper and shows question 0;
 * `show` restarts the counter, which calls `handleNext` when the time is up. Choices are kept by
 * question id, apart from the position, so moving between questions loses none. After
 * confirmation, `submission` receives the whole paper and leads to the result page.
 */
import { computed, proxyRefs, shallowReactive, shallowRef } from 'vue'
import { report, submit, wordTestPaper, type TrialAnswerRecord, type TrialOption, type TrialTestPaper } from '@/api/experience'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useHandIn } from '@/shared/errands/useHandIn'
import { backOrHome } from '@/shared/navigation/backOrHome'
import { resultUrl } from '../addresses'
import { secondsSince } from '../secondsSince'

/** After this time, the next question follows. The child can come back to each question. */
const SECONDS_PER_QUESTION = 60

/** Loads a test, collects the answers and hands them in. The time also runs while the answer sheet or the dialog is open. */
export function useChallenge(unitId: string) {
  const page = usePage()
  // Taken before the paper is requested, so the total time includes loading.
  const entryTime = Date.now()
  // Holds at most one record per question; a new choice replaces the old one. Setting an entry
  // updates the computed answers.
  const answerRecords = shallowReactive(new Map<number, TrialAnswerRecord>())
  let timer: ReturnType<typeof page.every>

  const submission = useHandIn(submit, '交卷', {
    resultOf: (_, { paperId }) => resultUrl(paperId),
    // Not the score, which may be 0 before the test is handed in.
    isCounted: async ({ paperId }) => !!(await report({ paperId }))?.questions?.some(({ userAnswer }) => userAnswer),
    onAccepted() {
      toast('提交成功')
      return page.pause(800)
    },
    resumes: true,
    reopens: true,
  })

  const paper = shallowRef<TrialTestPaper>()
  const currentIndex = shallowRef(0)
  // Counts the second in progress, hence it starts at 1 and not at 0.
  const timeUsed = shallowRef(1)
  const showAnswerSheet = shallowRef(false)
  const showSubmitConfirm = shallowRef(false)

  const questionList = computed(() => paper.value?.questions ?? [])
  const question = computed(() => questionList.value[currentIndex.value])
  // Has the order and length of the questions, with undefined for an unanswered one, so a position
  // is valid in both lists.
  const answers = computed(() => questionList.value.map(({ questionId }) => answerRecords.get(questionId)))
  const selectedOptionKey = computed(() => answers.value[currentIndex.value]?.userAnswer)

  function show(index: number) {
    currentIndex.value = index
    timeUsed.value = 1
    // Without this, the previous timer would go on and the counter would rise twice per second.
    clearInterval(timer)
    // The counter is raised before the comparison, so 60 still belongs to this question and 61
    // moves on.
    timer = page.every(1000, () => ++timeUsed.value > SECONDS_PER_QUESTION && handleNext())
  }

  // On the last question, stops the timer and opens the answer sheet. The question stays selected
  // and can still be answered.
  function handleNext() {
    if (currentIndex.value < questionList.value.length - 1) return show(currentIndex.value + 1)
    clearInterval(timer)
    showAnswerSheet.value = true
  }

  function handleSelectOption({ optionKey, isCorrect }: TrialOption) {
    // Needs a loaded paper, as there is no question before.
    const { questionId } = question.value!
    answerRecords.set(questionId, { questionId, userAnswer: optionKey, isCorrect, timeUsed: timeUsed.value })
  }

  // Restarts the counter, but keeps an earlier answer with its time until another option is
  // chosen.
  function handleSelectQuestion(index: number) {
    showAnswerSheet.value = false
    show(index)
  }

  function handleSubmitClick() {
    if (!answerRecords.size) return toast('请先答一题~')
    showAnswerSheet.value = false
    showSubmitConfirm.value = true
  }

  function handleConfirmSubmit() {
    showSubmitConfirm.value = false
    // Nothing is sent without a paper, or again once the test is handed in.
    if (submission.isFinished || !paper.value) return
    const { paperId, questions } = paper.value
    void submission.finish(() => ({
      paperId,
      useTime: secondsSince(entryTime),
      answers: questions.map(
        ({ questionId }) => answerRecords.get(questionId) ?? { questionId, userAnswer: '', isCorrect: 0, timeUsed: 0 },
      ),
    }))
  }

  async function load() {
    // A failed request and an empty answer both end as undefined, and so lead back after a second.
    paper.value = (await wordTestPaper({ unitId }).catch(() => undefined)) ?? undefined
    // Also closes the answer sheet, if the child has opened it before the test had loaded.
    if (paper.value) handleSelectQuestion(0)
    else page.after(1000, () => backOrHome(page))
  }

  // If the test is already handed in, no paper is loaded and no timer starts.
  if (!submission.isFinished) void load()

  // Unwraps the refs, so users read and set the values without `.value`.
  return proxyRefs({
    submission,
    question,
    currentIndex,
    answers,
    selectedOptionKey,
    timeUsed,
    showAnswerSheet,
    showSubmitConfirm,
    handleNext,
    handleSelectOption,
    handleSelectQuestion,
    handleSubmitClick,
    handleConfirmSubmit,
  })
}
