import type { PaperQuestionGroup, TrainingPaper } from '@/api/papers'
import { toast } from '@/phone/screen'
import { getMyCourseSelectedStudent } from '@/shared/account/students'
import { useRecord } from '@/shared/controls/useRecord'
import { initData } from './paper'

/** Returns the id of the child that is chosen on the my-course pages, or 0 if there is none. */
export function getStudentId() {
  const id = Number(getMyCourseSelectedStudent()?.id)
  return id > 0 ? id : 0
}

/** Like `getStudentId`, but shows a message if no child is chosen. */
export function requireStudentId() {
  const id = getStudentId()
  if (!id) toast('暂无学生信息')
  return id
}

export function requirePaper(reply: TrainingPaper | null) {
  if (!reply) throw new Error('the reply holds no paper')
  return reply
}

interface Paper {
  title?: string
  bookId?: number
  groups: PaperQuestionGroup[]
}

export type PaperRecord = ReturnType<typeof usePaper>

/** Loads the paper of an analysis page. There is none if `id` is empty or no child is chosen. */
export function usePaper(id: string, fetch: (studentId: number) => Promise<Paper>) {
  const paper = useRecord(
    async () => {
      const studentId = id && requireStudentId()
      if (!studentId) return
      const { groups, ...facts } = await fetch(studentId)
      return groups.length ? { ...facts, groups: initData(groups) } : undefined
    },
    { log: '获取试卷失败', toast: '获取试卷失败' },
  )
  void paper.reload()
  return paper
}
