/*
 * Loads the enabled categories and pages through the courses of the chosen one. The course request
 * reads the chosen id when it runs, so the id must be set before the courses are reloaded.
 */
import { reactive, shallowRef } from 'vue'
import { getCourseCategory, getCourseGoods, type CourseCategory } from '@/api/goods'
import { usePagedList } from '@/shared/controls/usePagedList'

const PAGE_SIZE = 10

/**
 * Equal sort values are ordered by id. The sort works on the copy that filter makes, so the
 * argument keeps its order.
 */
const enabledCategoriesOf = (categories: CourseCategory[]) =>
  categories.filter(({ status }) => Number(status) === 1).sort((one, other) => one.sort - other.sort || one.id - other.id)

export type Courses = ReturnType<typeof useCourses>

/** The categories of courses, and the courses of the chosen one. */
export function useCourses() {
  const categories = usePagedList(async () => enabledCategoriesOf(await getCourseCategory()))
  const categoryId = shallowRef<number>()
  const goods = usePagedList(
    ({ pageNum }) => getCourseGoods({ pageNum, pageSize: PAGE_SIZE, status: 0, courseCategoryId: categoryId.value }),
    { pageSize: PAGE_SIZE },
  )

  /** Reloads categories and courses: the prices may have changed. */
  async function reload() {
    if (categories.state === 'loading') return
    await categories.reload()
    // A choice that is still listed survives. Otherwise the first category replaces it, or
    // undefined if the list is empty, and then no courses are requested.
    if (!categories.items.some(({ id }) => id === categoryId.value)) {
      goods.clear()
      categoryId.value = categories.items[0]?.id
    }
    if (categoryId.value) await goods.reload()
  }

  /** Loads again what has failed. */
  async function load() {
    if (categories.state === 'failed') await reload()
    else if (goods.state === 'failed') await goods.more()
  }

  function choose(id: number) {
    // Choosing the open category again keeps its courses and just retries a failure.
    if (id === categoryId.value) return load()
    categoryId.value = id
    return goods.restart()
  }

  return reactive({ categories, categoryId, goods, reload, load, choose })
}
