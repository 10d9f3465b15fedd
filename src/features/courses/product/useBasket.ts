import { computed, reactive, shallowRef } from 'vue'
import type { CourseGoods, CourseGoodsSpec } from '@/api/goods'
import {
  fetchMergedStudents,
  getSelectedStudent,
  resolveActiveStudent,
  setSelectedStudent,
  type MergedStudent,
} from '@/shared/account/students'
import { isExperienceCourse, resolveCourseGoodsPayPrice, resolveSpecMinPurchaseNum } from '@/shared/courses/goods'
import { roundToCents } from '@/shared/payment/money'
import { useUserStore } from '@/store/user'

export type Basket = ReturnType<typeof useBasket>

/** The choices in the pay panel: the student, the variant (`spec`) and the number of class hours (`count`). Also computes their price. */
export function useBasket(goods: () => CourseGoods | undefined) {
  const user = useUserStore()
  const student = shallowRef<MergedStudent>()
  const loadingStudents = shallowRef(false)
  const specId = shallowRef<number>()
  const wantedHours = shallowRef(1)

  const isTrial = computed(() => !!goods() && isExperienceCourse(goods()!))
  const specs = computed(() => goods()?.courseGoodsInfoList ?? [])
  const spec = computed(() => specs.value.find(({ id }) => id === specId.value) ?? specs.value[0])
  const minCount = computed(() => (isTrial.value ? 1 : resolveSpecMinPurchaseNum(spec.value)))
  const count = computed(() => (isTrial.value ? 1 : Math.max(wantedHours.value, minCount.value)))
  const priceOf = (spec?: CourseGoodsSpec) => resolveCourseGoodsPayPrice(spec, user.userInfo.roleId)
  const unitPrice = computed(() => priceOf(spec.value))

  let latestLoad = 0

  async function loadSelectedStudent() {
    const thisLoad = ++latestLoad
    loadingStudents.value = true
    // Show the stored student at once. The lists from the server may contain a newer record of the same student.
    student.value = getSelectedStudent() ?? student.value
    try {
      const students = await fetchMergedStudents()
      if (thisLoad !== latestLoad) return
      student.value = resolveActiveStudent(students)
      if (student.value) setSelectedStudent(student.value)
    } catch (error) {
      console.error('获取学生信息失败', error)
    } finally {
      if (thisLoad === latestLoad) loadingStudents.value = false
    }
  }

  return reactive({
    student,
    loadingStudents,
    isTrial,
    spec,
    minCount,
    count,
    unitPrice,
    /** The price and the minimum hours of all variants as one text, for finding out whether any of them has changed. */
    priceSummary: computed(() => specs.value.map((spec) => `${spec.id}: ${priceOf(spec)} × ${resolveSpecMinPurchaseNum(spec)}`).join()),
    total: computed(() => roundToCents(unitPrice.value * count.value)),
    loadSelectedStudent,
    /** Keeps the number of hours, unless the new variant has a higher minimum. */
    selectSpec(id: number) {
      wantedHours.value = count.value
      specId.value = id
    },
    changePurchaseNumber(step: number) {
      wantedHours.value = count.value + step
    },
  })
}
