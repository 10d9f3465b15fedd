/*
 * Runs useCourses against a mocked goods API, to check which category is open after a reload and
 * which requests a repeated load sends.
 */
import { expect, test, vi } from 'vitest'
import { getCourseCategory, getCourseGoods, type CourseCategory, type CourseGoods } from '@/api/goods'
import { useCourses } from './useCourses'

vi.mock('@/api/goods')

const category = (id: number, sort: number, status: unknown = 1) => ({ id, name: '', status, sort }) as CourseCategory
/**
 * The course id is ten times the category id, so the loaded list reveals which category was
 * requested.
 */
const ofCategory = async ({ courseCategoryId }: { courseCategoryId?: number | null }) => ({
  ...{ pageNum: 1, total: 1, totalPage: 1 },
  list: [{ id: Number(courseCategoryId) * 10 }] as CourseGoods[],
})

test('shows the enabled categories in their order, and opens the first one', async () => {
  // Category 1 is disabled. 2 and 3 share the sort value 1, so their ids decide the order.
  vi.mocked(getCourseCategory).mockResolvedValue([category(4, 2), category(3, 1, '1'), category(1, 0, 0), category(2, 1)])
  vi.mocked(getCourseGoods).mockImplementation(ofCategory)
  const courses = useCourses()
  await courses.reload()
  expect(courses.categories.items.map(({ id }) => id)).toEqual([2, 3, 4])
  expect(courses.goods.items).toEqual([{ id: 20 }])

  // The chosen category 2 is gone now, so the first remaining one, 3, takes its place.
  vi.mocked(getCourseCategory).mockResolvedValue([category(4, 2), category(3, 1)])
  await courses.reload()
  expect(courses.goods.items).toEqual([{ id: 30 }])
})

test('load repeats only requests that have failed', async () => {
  vi.mocked(getCourseCategory)
    .mockRejectedValueOnce('offline')
    .mockResolvedValue([category(2, 0)])
  vi.mocked(getCourseGoods).mockReset().mockRejectedValueOnce('offline').mockImplementation(ofCategory)
  const courses = useCourses()
  await courses.reload()
  const states = [[courses.categories.state, courses.goods.state]]
  for (let tap = 0; tap < 3; tap++) {
    await courses.load()
    states.push([courses.categories.state, courses.goods.state])
  }
  // The first load fetches the categories and then fails on the courses, the second repeats just
  // the courses, and the third finds nothing to repeat.
  expect(states).toEqual([
    ['failed', 'new'],
    ['end', 'failed'],
    ['end', 'end'],
    ['end', 'end'],
  ])
  expect(getCourseGoods).toHaveBeenCalledTimes(2)
})
