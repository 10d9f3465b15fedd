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

/** What the tree knows of a province, a city and a district. Where it leads another way than their codes, the selector begins anew. */
export function findRegionInfo(tree: RegionNode[], codes: string[]) {
  const agrees = (path: RegionNode[]) => path.length > 0 && path.every(({ regionCode }, level) => regionCode === codes[level])
  const paths = codes.map((code) => findRegionPath(tree, code))
  const path = paths.filter(agrees).at(-1) ?? []
  const lists = [tree, ...path.map(childrenOf)]
  const indexs = path.map((region, level) => lists[level]!.indexOf(region))
  return { names: path.map(({ regionName }) => regionName), indexs: path.length === codes.length ? indexs : [] }
}
