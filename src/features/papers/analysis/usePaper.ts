import type { PaperQuestionGroup, TrainingPaper } from '@/api/papers'
import { toast } from '@/phone/screen'
import { getMyCourseSelectedStudent } from '@/shared/account/students'
import { useRecord } from '@/shared/controls/useRecord'
import { initData } from './paper'

/** The child chosen on the my-course pages; 0 without one. */
export function getStudentId() {
  const id = Number(getMyCourseSelectedStudent()?.id)
  return id > 0 ? id : 0
}

/** The same, telling the parent when there is none. */
export function requireStudentId() {
  const id = getStudentId()
  if (!id) toast('暂无学生信息')
  return id
}

export function required(reply: TrainingPaper | null) {
  if (!reply) throw new Error('the reply holds no paper')
  return reply
}

interface Paper {
  title?: string
  bookId?: number
  groups: PaperQuestionGroup[]
}

export type PaperRecord = ReturnType<typeof usePaper>

/** The paper of an analysis page, with pictures that fit the screen; none when `id` is empty or no child is chosen. */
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
