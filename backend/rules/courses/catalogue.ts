import type { CourseGoodsQuery, ListedCourseGoods } from '@/api/goods'
import { courses, type Course, type Variant } from '../../content/courses'
import type { Parent } from '../../state'
import { yuanOf } from '../wallet/money'

export const MAX_HOURS_PER_ORDER = 200

/** The app splits this text at "_____": first come the pictures of the carousel at the top, then the one below the description. */
export function imagesOf({ id }: Course) {
  const path = (name: string) => `images/courses/${id}-${name}.png`
  return `${path('cover')},${path('class')}_____${path('detail')}`
}

/** 0: on sale; 1: no longer. */
const statusOf = ({ offSale }: Course) => Number(!!offSale)

const toListedCourse = (course: Course): ListedCourseGoods => ({
  id: course.id,
  title: course.title,
  images: imagesOf(course),
  type: course.type,
  sales: course.sales,
  details: course.details,
  courseGoodsInfoVOList: course.variants.map(({ id, subjectId, subjectName, courseType, cents, memberCents, minHours }) => ({
    ...{ infoId: id, infoStatus: statusOf(course), courseGoodsId: course.id, productType: course.type },
    ...{ subjectId, subjectName, courseType },
    ...{ price: yuanOf(cents), vipPrice: yuanOf(memberCents), smallNum: minHours, inventory: MAX_HOURS_PER_ORDER },
  })),
})

/** Browser tests can change the courses that one parent sees. This map contains them, by the id of the parent. */
const changedCourses = new Map<number, Course[]>()
const coursesFor = (parent?: Parent) => (parent && changedCourses.get(parent.id)) ?? courses

interface Change extends Partial<Pick<Variant, 'cents' | 'minHours'>> {
  offSale?: boolean
}

/** Changes the price or the minimum of hours of all variants of a course, or takes it off sale. For browser tests. */
export function changeCourse(parent: Parent, courseId: number, { cents, minHours, offSale }: Change) {
  const changedVariant = (variant: Variant) => ({
    ...variant,
    ...(cents && { cents, memberCents: cents }),
    ...(minHours && { minHours }),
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
    .map(toListedCourse)

export const variantWithId = (id: unknown, parent: Parent) =>
  coursesFor(parent)
    .flatMap((course) => course.variants.map((variant) => ({ course, variant })))
    .find(({ variant }) => variant.id === Number(id))
