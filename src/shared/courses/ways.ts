import type { ListedCourseGoods } from '@/api/goods'
import { readStoredRecord, removeStored, store } from '@/phone/storage'

/* Between the tab that lists the courses and the pages of one course. */

/** The message that asks the tab for its courses: a tab page is opened without parameters. */
export const SHOW_COURSES = 'showCourses'

const HANDED_OVER_KEY = 'COURSE_GOODS_DETAIL'

/** Leaves a listed course for its page, which then shows it at once, and to guests too. */
export function handOverCourse(course: ListedCourseGoods) {
  try {
    store(HANDED_OVER_KEY, JSON.stringify(course))
  } catch (error) {
    console.warn('存储课程失败', error)
  }
}

/** The course that was left, if it is the one with that id. */
export function handedOverCourse(goodsId: number) {
  const course = readStoredRecord<ListedCourseGoods>(HANDED_OVER_KEY)
  return course?.id === goodsId ? course : undefined
}

export const forgetHandedOverCourse = () => removeStored(HANDED_OVER_KEY)
