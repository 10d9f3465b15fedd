import type { PaperReport, PlanModule } from '@/api/papers'

export interface PlanStep {
  /** Minutes. */
  time: number
  desc: string
}

export interface StudyPlanItem extends PlanModule {
  steps: PlanStep[]
  totalTime: number
}

export type StudyPlan = Record<'pendingList' | 'unmasteredList' | 'otherList', StudyPlanItem[]>

/** The names of the steps, in order. The keys are the fields of `PlanModule` that contain the minutes. */
type StepNames = Partial<Record<'jc' | 'lt' | 'st' | 'cor', string>>

const CHINESE: Record<'short' | 'full', StepNames> = {
  short: { jc: '积累运用', lt: '阅读鉴赏', cor: '自主练习' },
  full: { jc: '课文学习', lt: '基础知识', st: '阅读鉴赏', cor: '自主练习' },
}
const OTHER_SUBJECTS: typeof CHINESE = {
  short: { lt: '例题学习', st: '随堂练习', cor: '真题题库' },
  full: { jc: '基础强化', lt: '例题学习', st: '随堂练习', cor: '自主练习' },
}

function toPlanItem(entry: PlanModule, stepNames: StepNames): StudyPlanItem {
  const names = entry.type === 0 ? { ...stepNames, cor: '错题集' } : stepNames
  const steps = Object.entries(names).map(([field, desc]) => ({ time: Number(entry[field as keyof StepNames]) || 0, desc }))
  return { ...entry, steps, totalTime: steps.reduce((sum, { time }) => sum + time, 0) }
}

type PlanData = Pick<PaperReport, 'isChinese' | 'knowledgeHomeworkVOList' | 'studentKnowledgeBookVOList'>

/** Returns the plan, with a list for each block. Knowledge points with 80 % or more right answers are in none. */
export function studyPlanOf({ isChinese, knowledgeHomeworkVOList: points, studentKnowledgeBookVOList: others }: PlanData): StudyPlan {
  const { short, full } = isChinese ? CHINESE : OTHER_SUBJECTS
  return {
    pendingList: points.filter(({ correctRate }) => correctRate > 60 && correctRate < 80).map((point) => toPlanItem(point, short)),
    unmasteredList: points.filter(({ correctRate }) => correctRate <= 60).map((point) => toPlanItem(point, full)),
    otherList: others.map((other) => toPlanItem(other, full)),
  }
}
