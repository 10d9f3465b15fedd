import { fetchSysRegion, type RegionNode } from '@/api/parent'
import type { Id } from '@/api/records'
import { getStored, store } from '@/phone/storage'

const STORAGE_KEY = 'sysRegion'

/** Returns the regions of a list from the server or the storage. Returns an empty list if the value is no list. */
export const regionsIn = (list: unknown): RegionNode[] => (Array.isArray(list) ? list.filter(Boolean) : [])
export const childrenOf = (region?: RegionNode) => regionsIn(region?.childList)

const treeIn = (value: unknown) => regionsIn(value).filter(({ regionCode }) => regionCode)

/** Returns the tree of provinces, cities and districts that is stored on the phone, or an empty list. */
export const cachedRegionTree = () => treeIn(getStored(STORAGE_KEY))

/** Loads the tree from the server and stores it. If that fails, throws and keeps the old one. */
export async function refreshRegionTree() {
  const fetched = treeIn(await fetchSysRegion())
  store(STORAGE_KEY, fetched)
  return fetched
}

/** Returns the stored tree, or loads it if there is none. */
export async function loadRegions() {
  const cached = cachedRegionTree()
  return cached.length ? cached : refreshRegionTree()
}

/** Returns the columns of a `CascadeMultiSelector`. `indexs` are the picked items of the columns. */
export function regionColumns(tree: RegionNode[], indexs: number[]) {
  const levels = [tree]
  for (const index of indexs.slice(0, 2)) levels.push(childrenOf(levels.at(-1)?.[index]))
  return levels.map((regions) => regions.map(({ regionName, regionCode }) => ({ label: regionName, value: regionCode })))
}

/** Returns the path to the region with this code, such as `[province, city, district]`. Empty if there is no such region. */
export function findRegionPath(tree: RegionNode[], code: string): RegionNode[] {
  for (const region of tree) {
    if (String(region.regionCode) === code) return [region]
    const path = findRegionPath(childrenOf(region), code)
    if (path.length) return [region, ...path]
  }
  return []
}

/**
 * Returns the names of a province, a city and a district, and their indexes for a `CascadeMultiSelector`. If a code is unknown, the names
 * end before it, and there are no indexes: the user must choose all columns again.
 */
export function findRegionInfo(tree: RegionNode[], codes: Id[]) {
  const names: string[] = []
  const indexs: number[] = []
  let regions = tree
  for (const code of codes) {
    const index = regions.findIndex(({ regionCode }) => String(regionCode) === String(code))
    const region = regions[index]
    if (!region) return { names, indexs: [] }
    names.push(region.regionName)
    indexs.push(index)
    regions = childrenOf(region)
  }
  return { names, indexs }
}
