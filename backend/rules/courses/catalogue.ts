import type { CourseGoodsQuery, ListedCourseGoods } from '@/api/goods'
import { courses, type Course } from '../../content/courses'
import { yuanOf } from '../wallet/money'

/** Class hours that one order may hold. */
export const MOST_HOURS = 200

/** Two pictures that go round at the top, and one that follows the description. */
export function imagesOf({ id }: Course) {
  const path = (name: string) => `images/courses/${id}-${name}.png`
  return `${path('cover')},${path('class')}_____${path('detail')}`
}

const statusOf = ({ offSale }: Course) => Number(!!offSale)

const listed = (course: Course): ListedCourseGoods => ({
  id: course.id,
  title: course.title,
  images: imagesOf(course),
  type: course.type,
  sales: course.sales,
  details: course.details,
  courseGoodsInfoVOList: course.variants.map(({ id, subjectId, subjectName, courseType, cents, memberCents, fewest }) => ({
    ...{ infoId: id, infoStatus: statusOf(course), courseGoodsId: course.id, productType: course.type },
    ...{ subjectId, subjectName, courseType },
    ...{ price: yuanOf(cents), vipPrice: yuanOf(memberCents), smallNum: fewest, inventory: MOST_HOURS },
  })),
})

export const findCourses = ({ status, goodsId, courseCategoryId }: Partial<CourseGoodsQuery>) =>
  courses
    .filter((course) => statusOf(course) === Number(status ?? 0))
    .filter(({ id }) => !goodsId || id === Number(goodsId))
    .filter(({ categoryId }) => !courseCategoryId || categoryId === Number(courseCategoryId))
    .map(listed)

export const variantWithId = (id: unknown) =>
  courses.flatMap((course) => course.variants.map((variant) => ({ course, variant }))).find(({ variant }) => variant.id === Number(id))
