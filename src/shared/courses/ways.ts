import type { ListedCourseGoods } from '@/api/goods'
import { removeStored } from '@/phone/storage'
import { readTappedRow, storeTappedRow } from '@/shared/navigation/tappedRow'

/* Passes data between the tab that lists the courses and the other pages about courses. */

/** The message with which another page makes the tab show its courses. A tab page can't have parameters for that. */
export const SHOW_COURSES = 'showCourses'

const HANDED_OVER_KEY = 'COURSE_GOODS_DETAIL'

/** Stores a course from the list for the course's own page, which then shows it at once, also to guests. */
export const handOverCourse = (course: ListedCourseGoods) => storeTappedRow(HANDED_OVER_KEY, course)
export const readHandedOverCourse = (goodsId: number) => readTappedRow<ListedCourseGoods>(HANDED_OVER_KEY, goodsId)
export const forgetHandedOverCourse = () => removeStored(HANDED_OVER_KEY)
