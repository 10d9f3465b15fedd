import { reactive } from 'vue'
import { addWrongQuestion, type PaperQuestion } from '@/api/papers'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'
import { useErrand } from '@/shared/errands/useErrand'
import { wrongQuestionRequest, type WrongTags } from './paper'
import { getStudentId, requireStudentId } from './usePaper'

/** Putting questions of a paper into the student's wrong-question book. */
export function useWrongQuestions(bookId: () => number | undefined) {
  const page = usePage()
  const addition = useErrand(addWrongQuestion, '错题添加')
  const added = reactive(new Set<number>())
  const dialog = reactive({
    /** The question for which it is open. */
    question: undefined as PaperQuestion | undefined,
    /** They stay from one question to the next. */
    tags: { importantLv: 1, reason: '1' } as WrongTags,
  })

  const isAdded = ({ isError, questionId }: PaperQuestion) => !!isError || added.has(questionId)

  function pushErrorQuestion(question: PaperQuestion) {
    if (requireStudentId()) dialog.question = question
  }

  const confirmErrorQuestion = useSubmitOnce(async () => {
    const { question, tags } = dialog
    const request = question && wrongQuestionRequest(question, tags, getStudentId(), bookId())
    if (!request) return toast('数据异常')
    await addition.send(request)
    added.add(request.questionId)
    // Meanwhile the dialog may have been opened for another question.
    if (dialog.question?.questionId === request.questionId) dialog.question = undefined
    if (page.alive) toast('添加成功', { icon: 'success' })
  })

  return { dialog, isAdded, pushErrorQuestion, confirmErrorQuestion }
}
