import type { TrainingPaperEntry } from '@/api/papers'

const formatTimePart = (time?: string) =>
  String(time ?? '')
    .trim()
    .slice(0, 5)

export const formatIntensiveTrainingTime = (entry: Pick<TrainingPaperEntry, 'scheduleStartTime' | 'scheduleEndTime'>) =>
  [entry.scheduleStartTime, entry.scheduleEndTime].map(formatTimePart).filter(Boolean).join('-') || '-'

export const isFinished = ({ isFinish }: TrainingPaperEntry) => isFinish === 1

/**
 * Returns the address of a paper's analysis. An English paper is loaded by its own id, any other by the id of its assignment
 * (`homeworkStudentId`). Returns undefined if it has no assignment.
 */
export function analysisUrl({ id, homeworkStudentId, isEnglish }: TrainingPaperEntry) {
  if (isEnglish) return `/pkg-intensive-training/paper-english-detail?homeworkStudentId=${id}&type=1`
  if (homeworkStudentId) return `/pkg-intensive-training/paper-detail?homeworkStudentId=${homeworkStudentId}&type=1`
}

export function reportUrl({ homeworkStudentId }: TrainingPaperEntry) {
  if (homeworkStudentId) return `/pkg-intensive-training/paper-report?homeworkStudentId=${homeworkStudentId}`
}
