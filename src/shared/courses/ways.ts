import type { ListedCourseGoods } from '@/api/goods'
import { removeStored } from '@/phone/storage'
import { readTappedRow, storeTappedRow } from '@/shared/navigation/tappedRow'

/* Between the tab that lists the courses and the pages of one course. */

/** The message that asks the tab for its courses: a tab page is opened without parameters. */
export const SHOW_COURSES = 'showCourses'

const HANDED_OVER_KEY = 'COURSE_GOODS_DETAIL'

/** Leaves a listed course for its page, which then shows it at once, and to guests too. */
export const handOverCourse = (course: ListedCourseGoods) => storeTappedRow(HANDED_OVER_KEY, course)
export const handedOverCourse = (goodsId: number) => readTappedRow<ListedCourseGoods>(HANDED_OVER_KEY, goodsId)
export const forgetHandedOverCourse = () => removeStored(HANDED_OVER_KEY)
