import { reactive } from 'vue'

export interface TabEntry {
  text: string
  /** Without a leading "/". */
  pagePath: string
  icon: string
  iconActive?: string
  /** A red dot or a number on the icon. */
  badge?: 'dot' | number
}

const tab = (text: string, pagePath: string, icon: string): TabEntry => ({
  text,
  pagePath,
  icon: `${import.meta.env.BASE_URL}static/tabbar/${icon}.png`,
  iconActive: `${import.meta.env.BASE_URL}static/tabbar/${icon}HL.png`,
})

export const tabbarList: TabEntry[] = [
  tab('首页', 'pages/index/index', 'home'),
  tab('真人伴学', 'pages/elegance/elegance', 'personal'),
  tab('学币商城', 'pages/shop/shopIndex', 'shop'),
  tab('我的', 'pages/me/me', 'me'),
]

const indexOf = (path: string) => tabbarList.findIndex(({ pagePath }) => `/${pagePath}` === path)

/** Whether `path`, with its leading "/", is one of the tab pages. */
export const isPageTabbar = (path: string) => indexOf(path) >= 0

/** The selected tab. Each tab page has its own bar, and all bars show the same selection. */
export const tabbarStore = reactive({
  curIdx: 0,
  setCurIdx(index: number) {
    tabbarStore.curIdx = index
  },
  /** Selects the tab of this page. Does nothing for other pages. */
  setAutoCurIdx(path: string) {
    if (isPageTabbar(path)) tabbarStore.curIdx = indexOf(path)
  },
})
