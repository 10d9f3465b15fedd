import { shallowReactive } from 'vue'
import { getCourseGoods, normalizeCourseGoodsItem, type CourseGoods, type ListedCourseGoods } from '@/api/goods'
import { usePage } from '@/phone/pages'
import { modal, toast } from '@/phone/screen'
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

export type Product = ReturnType<typeof useProduct>

/** The course that the page was opened for. Once shown, it is asked for again only when it is about to be bought. */
export function useProduct() {
  const page = usePage<{ id?: string; goodsId?: string }>()

  const product = shallowReactive({
    id: resolveGoodsIdFromOptions(page.query),
    state: 'idle' as 'idle' | 'loading' | 'ready' | 'offShelf' | 'error',
    goods: undefined as CourseGoods | undefined,
    load,
    refresh,
    isSignedIn,
  })

  const redirectToLogin = useSubmitOnce(async () => {
    setPendingCourseGoodsId(product.id)
    await page.open(`/pages/login/index${buildCourseGoodsDetailLoginQuery(product.id)}`)
  })

  /** Asks a guest to sign in, who then comes back to this course. */
  async function isSignedIn(request: string) {
    if (isUserLoggedIn()) return true
    if ((await modal({ title: '提示', content: request, confirmText: '登录' })) === 'confirm') void redirectToLogin()
    return false
  }

  function show(record: ListedCourseGoods) {
    product.goods = normalizeCourseGoodsItem(record)
    product.state = 'ready'
    clearPendingCourseGoodsId()
  }

  /** As the server has it now: it may cost more than it did, or be off sale. What is shown stays until then. */
  async function refresh() {
    const { total, list } = await fetchCourseGoodsDetail(product.id)
    if (!page.alive) return
    if (total > 0 && list[0]) return show(list[0])
    product.goods = undefined
    product.state = 'offShelf'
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
      await refresh()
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
      void redirectToLogin()
    } else if (product.state === 'idle') void load()
  }

  findProduct()
  page.onShow(findProduct)
  return product
}
