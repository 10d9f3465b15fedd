import { shallowReactive } from 'vue'
import type { PaperQuestionGroup, TrainingPaper } from '@/api/papers'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { getMyCourseSelectedStudent } from '@/shared/account/students'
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

interface FetchedPaper {
  title?: string
  bookId?: number
  groups: PaperQuestionGroup[]
}

/** The paper of an analysis page. */
export function usePaper() {
  const page = usePage()
  const paper = shallowReactive({ title: '', bookId: 0, groups: [] as PaperQuestionGroup[], loading: false, load })

  async function load(fetch: (studentId: number) => Promise<FetchedPaper>) {
    const studentId = requireStudentId()
    if (!studentId) return
    paper.loading = true
    try {
      const { title, bookId, groups } = await fetch(studentId)
      Object.assign(paper, { title: title ?? '', bookId: bookId ?? 0, groups: initData(groups) })
    } catch (error) {
      console.error('获取试卷失败', error)
      if (page.alive) toast('获取试卷失败')
    } finally {
      paper.loading = false
    }
  }

  return paper
}
