import { fetchSysRegion, type RegionNode } from '@/api/parent'
import { withTextCodes } from '@/api/regionCodes'
import { getStored, store } from '@/phone/storage'

const STORED_AS = 'sysRegion'

/** Anything but a list holds none. */
export const regionsIn = (list: unknown): RegionNode[] => (Array.isArray(list) ? list.filter(Boolean) : [])
export const childrenOf = (region?: RegionNode) => regionsIn(region?.childList)

const treeIn = (value: unknown) => regionsIn(value).filter(({ regionCode }) => regionCode)

/** The tree as it was last fetched; empty before that. */
export const cachedRegionTree = () => treeIn(withTextCodes(getStored(STORED_AS)))

/** Fetches the tree anew. A failure leaves the old one in place. */
export async function refreshRegionTree() {
  const fetched = treeIn(await fetchSysRegion())
  store(STORED_AS, fetched)
  return fetched
}

/** Provinces with their cities and districts, fetched once for all pages. Empty when the server has none. */
export async function loadRegions() {
  const kept = cachedRegionTree()
  return kept.length ? kept : refreshRegionTree()
}

/** The columns of a `CascadeMultiSelector` in which `indexs` are picked. */
export function regionColumns(tree: RegionNode[], indexs: number[]) {
  const levels = [tree]
  for (const index of indexs.slice(0, 2)) levels.push(childrenOf(levels.at(-1)?.[index]))
  return levels.map((regions) => regions.map(({ regionName, regionCode }) => ({ label: regionName, value: regionCode })))
}

/** The regions from the province down to the one with that code; none when the tree lacks it. */
export function findRegionPath(tree: RegionNode[], code: string): RegionNode[] {
  for (const region of tree) {
    if (region.regionCode === code) return [region]
    const below = findRegionPath(childrenOf(region), code)
    if (below.length) return [region, ...below]
  }
  return []
}

/** What the tree knows of a province, a city and a district, each among the regions of the one before. Unless it has all, the selector begins anew. */
export function findRegionInfo(tree: RegionNode[], codes: string[]) {
  const names: string[] = []
  const indexs: number[] = []
  let regions = tree
  for (const code of codes) {
    const index = regions.findIndex(({ regionCode }) => regionCode === code)
    const region = regions[index]
    if (!region) return { names, indexs: [] }
    names.push(region.regionName)
    indexs.push(index)
    regions = childrenOf(region)
  }
  return { names, indexs }
}
