import type { LearnSituationReport, WrongQuestionSummary } from '@/api/learningReport'
import { sum } from '../figures'

/** The sources of questions. `sourkey`, "a1" to "a15", is the key of a source in the server's counts. */
export const defaultModelData = (
  [
    ['学前小测', '#0FADFF'],
    ['随堂练习', '#4AD9FF'],
    ['课前测试', '#87E7E7'],
    ['课后作业', '#21D549'],
    ['错题库', '#F64949'],
    ['自主练习', '#FA7D22'],
    ['模拟考试', '#385FEB'],
    ['智能练习', '#8B57F6'],
    ['追根溯源', '#FF6DA0'],
    ['推送题目', '#94A6D4'],
    ['薄弱点练习', '#B0EE2D'],
    ['今日挑战', '#FFCD1C'],
    ['文科常考题', '#1db2ff'],
    ['文科记忆训练', '#31d2fa'],
    ['文科闯关', '#f1407f'],
  ] as const
).map(([name, color], index) => ({ name, color, value: 0, sourkey: `a${index + 1}` }))

const timeOf = (key: string) => Date.parse(key)
const sortBy = (keys: string[], valueOf: (key: string) => number) => [...keys].sort((one, other) => valueOf(one) - valueOf(other))

/** Returns the numbers of right answers and of all questions, by day or by hour. */
export function returnQuetionNumArr({ maps }: Pick<LearnSituationReport, 'maps'>) {
  const sent = Object.keys(maps ?? {})
  const isHourly = (sent[0] ?? '').length > 11
  const hourOf = (key: string) => Number(key.slice(-2))
  const keys = sortBy(sent, isHourly ? hourOf : timeOf)
  // Hour 0 is the midnight at the end of the day.
  if (isHourly) keys.push(keys.shift()!)
  const counts = keys.map((key) => maps?.[key] ?? {})
  return {
    labels: isHourly ? keys.map(hourOf).map((hour) => (hour ? `${hour}时` : '次日0时')) : keys,
    right: counts.map(({ a2 }) => a2 ?? 0),
    // 0 if one of the three counts is missing.
    done: counts.map(({ a1 = NaN, a2 = NaN, a4 = NaN }) => a1 + a2 + a4 || 0),
  }
}

/** Returns the numbers of wrong questions and of cleared ones, by day or by hour, and the sums of both. */
export function returnWrongQuetionNumArr(maps: WrongQuestionSummary['maps']) {
  const sent = Object.keys(maps ?? {})
  const labels = sortBy(sent, sent[0]?.includes(' ') ? (key) => Number(key.split(' ')[1]) : timeOf)
  const cleared = labels.map((key) => maps?.[key]?.clearNum ?? 0)
  const wrong = labels.map((key) => maps?.[key]?.questionNum ?? 0)
  return { currentCleanNum: sum(cleared), currentWrongQuestionNum: sum(wrong), labels, cleared, wrong }
}
