/*
 * Builds the labels for class hours and for the number of students, with a fallback for missing or
 * unknown values.
 */
import type { ClassHourDetail } from '@/api/student'
import { formatCourseType } from '@/shared/courses/goods'
import { trimmed } from './lesson'

const formatGoodsType = (type?: number) => (type === 0 ? '体验课' : type === 1 ? '正式课' : '')

/** Returns a label such as "小学数学一对一（正式课）". */
export function formatDetailLabel({ subjectName, courseType, courseGoodsType }: Partial<ClassHourDetail>) {
  // Empty for an unknown type. The label then has no brackets.
  const kind = formatGoodsType(courseGoodsType)
  return `${trimmed(subjectName) || '未命名学科'}${formatCourseType(courseType)}${kind && `（${kind}）`}`
}

export const formatClassHourNum = (hours: unknown) => (Number.isFinite(Number(hours)) ? Number(hours) : 0)

const CHINESE_COUNT_MAP = '一二三四五六七八九'

/**
 * The counts 1 to 9 find a character. Others, such as 0 or 10, find none and stay figures.
 */
export const formatStudentCount = (count: number) => `当前${CHINESE_COUNT_MAP[count - 1] ?? count}人`
