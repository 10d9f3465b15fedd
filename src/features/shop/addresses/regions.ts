import { fetchSysRegion, type RegionNode } from '@/api/parent'
import { getStored, store } from '@/phone/storage'

const CACHED_TREE = 'sysRegion'

/** A failure leaves the old tree in place. */
export const refreshRegionTree = () =>
  fetchSysRegion()
    .then((tree) => store(CACHED_TREE, tree || []))
    .catch(() => {})

export function cachedRegionTree(): RegionNode[] {
  const tree = getStored(CACHED_TREE)
  return Array.isArray(tree) ? tree : []
}

/** Province, city and district, as far as they are known. */
export interface Region {
  codes: string[]
  names: string[]
  /** Where the picker stands. */
  picks: number[]
}

/** Follows the codes down the tree. Where the path breaks the names end, and the picker begins anew. */
export function findRegionInfo(tree: RegionNode[], codes: string[]): Region {
  const names: string[] = []
  const picks: number[] = []
  let level = tree
  for (const code of codes) {
    const index = level.findIndex(({ regionCode }) => regionCode === code)
    const node = level[index]
    if (!node) return { codes, names, picks: [] }
    names.push(node.regionName)
    picks.push(index)
    level = node.childList ?? []
  }
  return { codes, names, picks }
}

/** The picker's columns: the provinces, and what lies in the picked province and city. */
export function getList(tree: RegionNode[], [province = -1, city = -1]: number[]) {
  const cities = tree[province]?.childList
  return [tree, cities, cities?.[city]?.childList].flatMap((nodes) =>
    nodes ? [nodes.map(({ regionCode, regionName }) => ({ value: regionCode, label: regionName }))] : [],
  )
}
