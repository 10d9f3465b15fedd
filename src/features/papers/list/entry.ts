import type { TrainingPaperEntry } from '@/api/papers'

const formatTimePart = (time?: string) =>
  String(time ?? '')
    .trim()
    .slice(0, 5)

export const formatIntensiveTrainingTime = (entry: Pick<TrainingPaperEntry, 'scheduleStartTime' | 'scheduleEndTime'>) =>
  [entry.scheduleStartTime, entry.scheduleEndTime].map(formatTimePart).filter(Boolean).join('-') || '-'

export const isFinished = ({ isFinish }: TrainingPaperEntry) => isFinish === 1

/** English papers are loaded by their own id, others by the id of their assignment. Returns undefined if that is missing. */
export function analysisUrl({ id, homeworkStudentId, isEnglish }: TrainingPaperEntry) {
  if (isEnglish) return `/pkg-intensive-training/paper-english-detail?homeworkStudentId=${id}&type=1`
  if (homeworkStudentId) return `/pkg-intensive-training/paper-detail?homeworkStudentId=${homeworkStudentId}&type=1`
}

export function reportUrl({ homeworkStudentId }: TrainingPaperEntry) {
  if (homeworkStudentId) return `/pkg-intensive-training/paper-report?homeworkStudentId=${homeworkStudentId}`
}
