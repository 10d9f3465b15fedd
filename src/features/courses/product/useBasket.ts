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

/** The student, the variant and the class hours as chosen so far, and what they cost this parent. */
export function useBasket(goods: () => CourseGoods | undefined) {
  const user = useUserStore()
  const student = shallowRef<MergedStudent>()
  const loadingStudents = shallowRef(false)
  const specId = shallowRef<number>()
  const wantedHours = shallowRef(1)

  const isTrial = computed(() => !!goods() && isExperienceCourse(goods()!))
  const specs = computed(() => goods()?.courseGoodsInfoList ?? [])
  const spec = computed(() => specs.value.find(({ id }) => id === specId.value) ?? specs.value[0])
  const fewest = computed(() => (isTrial.value ? 1 : resolveSpecMinPurchaseNum(spec.value)))
  const count = computed(() => (isTrial.value ? 1 : Math.max(wantedHours.value, fewest.value)))
  const priceOf = (spec?: CourseGoodsSpec) => resolveCourseGoodsPayPrice(spec, user.userInfo.roleId)
  const unitPrice = computed(() => priceOf(spec.value))

  let latestLoad = 0

  async function loadSelectedStudent() {
    const mine = ++latestLoad
    loadingStudents.value = true
    // The phone knows who was chosen; the server's lists bring the record up to date.
    student.value = getSelectedStudent() ?? student.value
    try {
      const students = await fetchMergedStudents()
      if (mine !== latestLoad) return
      student.value = resolveActiveStudent(students)
      if (student.value) setSelectedStudent(student.value)
    } catch (error) {
      console.error('获取学生信息失败', error)
    } finally {
      if (mine === latestLoad) loadingStudents.value = false
    }
  }

  return reactive({
    student,
    loadingStudents,
    isTrial,
    spec,
    fewest,
    count,
    unitPrice,
    /** What this parent pays for each variant, and for how many hours at least. */
    prices: computed(() => specs.value.map((spec) => `${spec.id}: ${priceOf(spec)} × ${resolveSpecMinPurchaseNum(spec)}`).join()),
    total: computed(() => roundToCents(unitPrice.value * count.value)),
    loadSelectedStudent,
    /** Another variant may raise the hours to its minimum, but never lowers them. */
    selectSpec(id: number) {
      wantedHours.value = count.value
      specId.value = id
    },
    changePurchaseNumber(step: number) {
      wantedHours.value = count.value + step
    },
  })
}
