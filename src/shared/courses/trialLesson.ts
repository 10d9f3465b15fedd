/* The choices in the form of a trial lesson, and how they are shown later. The server stores only their ids. */

export interface Named {
  id: number
  name: string
}

export const GRADE_LIST: Named[] = [
  ...['一', '二', '三', '四', '五', '六', '七', '八', '九'].map((year, index) => ({ id: 110 + index * 10, name: `${year}年级` })),
  ...['一', '二', '三'].map((year, index) => ({ id: 210 + index * 10, name: `高${year}` })),
]

const numbered = (names: string[]): Named[] => names.map((name, index) => ({ id: index + 1, name }))

export const EXAM_TYPE_LIST = numbered(['单元考试', '月考', '期中考试', '期末考试'])

/** The qualities that a parent can wish for in the teacher. */
export const TAG_LIST = numbered(['幽默风趣', '严肃', '温柔', '善于表达', '感染力', '善于启发学生', '责任心', '亲和力'])

/** Returns the name of the entry with this id, or '' if there is none. */
export const nameIn = (list: Named[], id: unknown) => list.find((row) => row.id === id)?.name ?? ''

/** "2025-03-08 00:00:00" → "2025-03-08" */
export const parseDatePart = (text?: string | null) => (text ?? '').trim().split(/[ T]/)[0]!

const WEEKDAYS = ['周日', '周一', '周二', '周三', '周四', '周五', '周六']

const getWeekdayLabel = (date: string) => WEEKDAYS[new Date(`${date}T00:00:00`).getDay()] ?? ''

/** "2025-03-08" → "03-08 (周六)" */
export function formatDayLabel(date: string) {
  const parts = date.split('-')
  if (parts.length < 3) return date
  const weekday = getWeekdayLabel(date)
  return parts.slice(-2).join('-') + (weekday && ` (${weekday})`)
}

/** "9:5:0" → ["09", "05", "00"] */
export const clockPieces = (time: string) => time.split(':').map((part) => part.padStart(2, '0'))
