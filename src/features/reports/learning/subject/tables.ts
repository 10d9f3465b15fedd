import type { KnowledgeStatus, LearnSituationReport, SourceCounts } from '@/api/learningReport'
import { percentOf, required, sum, wholePercent } from '../figures'
import { cells, heads, type ReportTable } from '../parts/table'
import { disposeImg } from './levels'

const Source = { Quiz: 0, Homework: 1, WrongQuestions: 2, Challenge: 5 }

const sourceOf = ({ questionNumberBySource }: LearnSituationReport, source: number) =>
  required(questionNumberBySource?.[source], `question source ${source}`)
const modulesOf = ({ knowledgeQuestionVO }: LearnSituationReport) => required(knowledgeQuestionVO?.studyKnowledgeVOList, 'the modules')
const total = (counts: (number | undefined)[]) => sum(counts.map((count) => Math.max(0, Number(count) || 0)))

/**
 * Returns the numbers for the row "其他板块做题", which the server doesn't send: the period's questions minus those of the other modules.
 *
 * The server's figures may not fit together, so that there would be more right answers than questions. Then the number of questions is
 * raised, and so is the total of the period, `ofPeriod`.
 */
export function otherQuestions(situation: LearnSituationReport) {
  const modules = modulesOf(situation)
  const sources = [Source.Quiz, Source.Homework, Source.WrongQuestions].map((source) => sourceOf(situation, source))
  const { num, correct } = required(situation.questionNumberMap, 'questionNumberMap')
  const ofPeriod = situation.studyQuestionNumber ?? 0
  const rightOfPeriod = Math.round((ofPeriod * parseInt(situation.todayAccuracy ?? '')) / 100)

  const done = ofPeriod - total([...modules.map(({ sumNumber }) => sumNumber), ...sources.map(({ totalC }) => totalC), num])
  const right =
    rightOfPeriod - total([...modules.map(({ correctNumber }) => correctNumber), ...sources.map(({ rightC }) => rightC), correct])
  const raised = right > done ? right - done : 0
  return { done: Math.max(0, done + raised), right: right > 0 ? right : 0, ofPeriod: ofPeriod + raised }
}

const countsRow = (name: string, { totalC, rightC, accuracy }: SourceCounts) => cells(name, totalC || 0, rightC || 0, accuracy || '0%')

/** Returns the table of the period's questions. It has one row for each knowledge point, and below them one for each source, such as homework. */
export function buildModuleTable(situation: LearnSituationReport, isArtTag: boolean): ReportTable {
  const other = otherQuestions(situation)
  const { num, correct, mistake, mistakeClean, accuracy } = situation.questionNumberMap
  const sourceRow = (name: string, source: number) => countsRow(name, sourceOf(situation, source))
  return {
    thData: [{ title: '模块' }, { title: '总数', utils: '(题)' }, { title: '正确', utils: '(题)' }, { title: '正确率' }],
    tBodyData: [
      ...modulesOf(situation).map((module) => [
        { value: module.knowledgeName, icon: disposeImg(module.lv, isArtTag) },
        ...cells(module.sumNumber || 0, module.correctNumber || 0, module.accuracy || '0%'),
      ]),
      isArtTag ? sourceRow('闯关', Source.Challenge) : sourceRow('学前小测', Source.Quiz),
      sourceRow('作业', Source.Homework),
      countsRow('自我提升', { totalC: num, rightC: correct, accuracy: `${Math.round(percentOf(correct ?? 0, num ?? 0))}%` }),
      cells('其他板块做题', other.done, other.right, `${wholePercent(other.right, other.done)}%`),
      sourceRow('错题', Source.WrongQuestions),
      cells('错题清理', mistake || 0, mistakeClean || 0, accuracy || 0),
    ],
  }
}

export type KnowledgeTable = ReportTable & { totalNum: number }

/** Returns the table of all knowledge points in the book. */
export const buildKnowledgeTable = ({ totalNum, bookKnowledgeStatusList }: KnowledgeStatus): KnowledgeTable => ({
  totalNum: totalNum ?? 0,
  thData: heads('知识点', '掌握程度', '正确率', '答题数'),
  tBodyData: required(bookKnowledgeStatusList, 'the knowledge points').map(({ knowledgeName, point, correctNum, mistakeNum }) => {
    const right = correctNum ?? 0
    const done = right + (mistakeNum ?? 0)
    return cells(knowledgeName, `${point ?? 0}%`, `${right}/${done} = ${wholePercent(right, done)}%`, done)
  }),
})
