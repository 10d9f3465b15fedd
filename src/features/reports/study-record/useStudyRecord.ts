import { getSignStatus, type SignStatus } from '@/api/parent'
import {
  fetchAchievement,
  fetchReadStats,
  fetchSentenceStats,
  fetchUseTimeStats,
  fetchWordStats,
  findStudyToDay,
  type Achievement,
  type TodayStudyStats,
} from '@/api/studyCentre'
import { useRecord } from '@/shared/controls/useRecord'
import { useWeek } from './useWeek'

export type StudyRecord = ReturnType<typeof useStudyRecord>

/** Loads a group of figures. If a later request fails, they keep their previous values. */
function useFigures<Figures>(fetchFigures: () => Promise<Figures>, failure: string) {
  const record = useRecord<Partial<Figures>>(fetchFigures, { log: failure })
  return {
    get state() {
      return record.state
    },
    /** Returns one of the figures, or 0 if it is unknown. */
    of: (name: keyof Figures): number => Number(record.data?.[name] ?? 0),
    load: record.reload,
  }
}

/** The seven parts of a study record. Each has its own request, so that the others still load if one fails. */
export function useStudyRecord(userId: () => number | undefined) {
  async function fetchSignStatus() {
    const answer: SignStatus & { data?: SignStatus } = await getSignStatus(userId())
    return answer?.data ?? answer
  }

  return {
    totals: useFigures<Achievement>(
      () => fetchAchievement({ userId: userId(), bookId: 0, startDate: '', endDate: '' }),
      '获取学习成就失败',
    ),
    signIns: useFigures(fetchSignStatus, '获取签到状态失败'),
    today: useFigures<TodayStudyStats>(() => findStudyToDay(userId()), '获取今日学习数据失败'),
    words: useWeek((period) => fetchWordStats({ userId: userId(), ...period }), '获取周单词学习量失败'),
    sentences: useWeek((period) => fetchSentenceStats({ userId: userId(), ...period }), '获取周句子学习量失败'),
    reading: useWeek((period) => fetchReadStats({ userId: userId(), ...period }), '获取周阅读数量失败'),
    time: useWeek((period) => fetchUseTimeStats({ userId: userId(), ...period }), '获取周学习时长失败'),
  }
}
