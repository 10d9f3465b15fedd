import { reactive } from 'vue'
import { addWrongQuestion, type PaperQuestion } from '@/api/papers'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'
import { useErrand } from '@/shared/errands/useErrand'
import { wrongQuestionRequest, type WrongTags } from './paper'
import { getStudentId, requireStudentId } from './usePaper'

/** Adds questions of a paper to the student's wrong-question book. A dialog asks how important each is, and why it was answered wrong. */
export function useWrongQuestions(bookId: () => number | undefined) {
  const page = usePage()
  const addition = useErrand(addWrongQuestion, '错题添加')
  const addedIds = reactive(new Set<number>())
  const dialog = reactive({
    /** The question to add. Undefined while the dialog is closed. */
    question: undefined as PaperQuestion | undefined,
    /** The choices in the dialog. They are kept for the next question. */
    tags: { importantLv: 1, reason: '1' } as WrongTags,
  })

  const isAdded = ({ isError, questionId }: PaperQuestion) => !!isError || addedIds.has(questionId)

  function pushErrorQuestion(question: PaperQuestion) {
    if (requireStudentId()) dialog.question = question
  }

  const confirmErrorQuestion = useSubmitOnce(async () => {
    const { question, tags } = dialog
    const request = question && wrongQuestionRequest(question, tags, getStudentId(), bookId())
    if (!request) return toast('数据异常')
    await addition.send(request)
    addedIds.add(request.questionId)
    // The parent may have opened the dialog for another question meanwhile.
    if (dialog.question?.questionId === request.questionId) dialog.question = undefined
    if (page.alive) toast('添加成功', { icon: 'success' })
  })

  return { dialog, isAdded, pushErrorQuestion, confirmErrorQuestion }
}
