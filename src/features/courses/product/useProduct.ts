import { shallowReactive } from 'vue'
import { getCourseGoods, normalizeCourseGoodsItem, type CourseGoods, type ListedCourseGoods } from '@/api/goods'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { isUserLoggedInForPendingCheck as isUserLoggedIn } from '@/shared/account/pendingExperienceOrder'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'
import { forgetHandedOverCourse, handedOverCourse } from '@/shared/courses/ways'
import {
  buildCourseGoodsDetailLoginQuery,
  clearPendingCourseGoodsId,
  getPendingCourseGoodsId,
  resolveGoodsIdFromOptions,
  setPendingCourseGoodsId,
} from './afterLogin'

const fetchCourseGoodsDetail = (goodsId: number) => getCourseGoods({ goodsId, pageNum: 1, pageSize: 10, status: 0 })

/** The course that the page was opened for. Once shown, it is never fetched again. */
export function useProduct() {
  const page = usePage<{ id?: string; goodsId?: string }>()

  const product = shallowReactive({
    id: resolveGoodsIdFromOptions(page.query),
    state: 'idle' as 'idle' | 'loading' | 'ready' | 'offShelf' | 'error',
    goods: undefined as CourseGoods | undefined,
    load,
    redirectToLogin: useSubmitOnce(async (): Promise<void> => {
      setPendingCourseGoodsId(product.id)
      await page.open(`/pages/login/index${buildCourseGoodsDetailLoginQuery(product.id)}`)
    }),
  })

  function show(record: ListedCourseGoods) {
    product.goods = normalizeCourseGoodsItem(record)
    product.state = 'ready'
    clearPendingCourseGoodsId()
  }

  async function load() {
    const handedOver = handedOverCourse(product.id)
    if (handedOver) {
      show(handedOver)
      return forgetHandedOverCourse()
    }
    if (!isUserLoggedIn() || product.state === 'loading') return
    product.state = 'loading'
    try {
      const { total, list } = await fetchCourseGoodsDetail(product.id)
      if (!page.alive) return
      if (total <= 0 || !list[0]) product.state = 'offShelf'
      else show(list[0])
    } catch (error) {
      console.error('获取课程商品详情失败', error)
      product.state = 'error'
      if (page.alive) toast('获取商品详情失败')
    }
  }

  function findProduct() {
    product.id ||= getPendingCourseGoodsId()
    if (!product.id || product.goods) return
    if (!isUserLoggedIn() && !handedOverCourse(product.id)) {
      page.turnsGuestsAway = true
      void product.redirectToLogin()
    } else if (product.state === 'idle') void load()
  }

  findProduct()
  page.onShow(findProduct)
  return product
}
