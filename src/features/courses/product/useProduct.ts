import { shallowReactive } from 'vue'
import { getCourseGoods, normalizeCourseGoodsItem, type CourseGoods, type ListedCourseGoods } from '@/api/goods'
import { usePage } from '@/phone/pages'
import { modal, toast } from '@/phone/screen'
import { isUserLoggedInForPendingCheck as isUserLoggedIn } from '@/shared/account/pendingExperienceOrder'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'
import { forgetHandedOverCourse, readHandedOverCourse } from '@/shared/courses/ways'
import {
  buildCourseGoodsDetailLoginQuery,
  clearPendingCourseGoodsId,
  getPendingCourseGoodsId,
  resolveGoodsIdFromOptions,
  setPendingCourseGoodsId,
} from './afterLogin'

const fetchCourseGoodsDetail = (goodsId: number) => getCourseGoods({ goodsId, pageNum: 1, pageSize: 10, status: 0 })

export type Product = ReturnType<typeof useProduct>

/** The course that the page was opened for. Once it is shown, it is reloaded only for a purchase. */
export function useProduct() {
  const page = usePage<{ id?: string; goodsId?: string }>()

  const product = shallowReactive({
    id: resolveGoodsIdFromOptions(page.query),
    state: 'idle' as 'idle' | 'loading' | 'ready' | 'offShelf' | 'error',
    goods: undefined as CourseGoods | undefined,
    load,
    refresh,
    ensureSignedIn,
  })

  const redirectToLogin = useSubmitOnce(async () => {
    setPendingCourseGoodsId(product.id)
    await page.open(`/pages/login/index${buildCourseGoodsDetailLoginQuery(product.id)}`)
  })

  /** Returns whether the parent is signed in. If not, shows `prompt` and a button to the login page, which leads back to this course. */
  async function ensureSignedIn(prompt: string) {
    if (isUserLoggedIn()) return true
    if ((await modal({ title: '提示', content: prompt, confirmText: '登录' })) === 'confirm') void redirectToLogin()
    return false
  }

  function show(record: ListedCourseGoods) {
    product.goods = normalizeCourseGoodsItem(record)
    product.state = 'ready'
    clearPendingCourseGoodsId()
  }

  /** Reloads the course, as its price may have changed or it may be off sale. The old data stays on the screen meanwhile. */
  async function refresh() {
    const { total, list } = await fetchCourseGoodsDetail(product.id)
    if (!page.alive) return
    // Some servers send no total.
    if ((total ?? 1) > 0 && list[0]) return show(list[0])
    product.goods = undefined
    product.state = 'offShelf'
  }

  async function load() {
    const handedOver = readHandedOverCourse(product.id)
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
    if (!isUserLoggedIn() && !readHandedOverCourse(product.id)) {
      page.turnsGuestsAway = true
      void redirectToLogin()
    } else if (product.state === 'idle') void load()
  }

  findProduct()
  page.onShow(findProduct)
  return product
}
