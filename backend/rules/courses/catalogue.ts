import type { CourseGoodsQuery, ListedCourseGoods } from '@/api/goods'
import { courses, type Course, type Variant } from '../../content/courses'
import type { Parent } from '../../state'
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

/** Courses stay as they are, unless a test changes one for its own parent. */
const changedCourses = new Map<number, Course[]>()
const coursesFor = (parent?: Parent) => (parent && changedCourses.get(parent.id)) ?? courses

interface Change extends Partial<Pick<Variant, 'cents' | 'fewest'>> {
  offSale?: boolean
}

/** Gives all variants a new price, for members, too, or another minimum of hours, or takes the course off sale. */
export function changeCourse(parent: Parent, courseId: number, { cents, fewest, offSale }: Change) {
  const changedVariant = (variant: Variant) => ({
    ...variant,
    ...(cents && { cents, memberCents: cents }),
    ...(fewest && { fewest }),
  })
  const changed = (course: Course) =>
    course.id === courseId ? { ...course, offSale, variants: course.variants.map(changedVariant) } : course
  changedCourses.set(parent.id, coursesFor(parent).map(changed))
}

export const findCourses = ({ status, goodsId, courseCategoryId }: Partial<CourseGoodsQuery>, parent?: Parent) =>
  coursesFor(parent)
    .filter((course) => statusOf(course) === Number(status ?? 0))
    .filter(({ id }) => !goodsId || id === Number(goodsId))
    .filter(({ categoryId }) => !courseCategoryId || categoryId === Number(courseCategoryId))
    .map(listed)

export const variantWithId = (id: unknown, parent: Parent) =>
  coursesFor(parent)
    .flatMap((course) => course.variants.map((variant) => ({ course, variant })))
    .find(({ variant }) => variant.id === Number(id))
