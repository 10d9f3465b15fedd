import { reactive } from 'vue'

export interface TabEntry {
  text: string
  /** Without a leading "/". */
  pagePath: string
  icon: string
  iconActive?: string
  /** "dot", or a number. */
  badge?: 'dot' | number
}

const tab = (text: string, pagePath: string, icon: string): TabEntry => ({
  text,
  pagePath,
  icon: `/static/tabbar/${icon}.png`,
  iconActive: `/static/tabbar/${icon}HL.png`,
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

/** The selected tab, one for the bars of all tab pages. */
export const tabbarStore = reactive({
  curIdx: 0,
  setCurIdx(index: number) {
    tabbarStore.curIdx = index
  },
  /** Selects the tab whose page `path` is; any other page keeps the selection. */
  setAutoCurIdx(path: string) {
    if (isPageTabbar(path)) tabbarStore.curIdx = indexOf(path)
  },
})
