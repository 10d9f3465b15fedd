import { fetchSysRegion, type RegionNode } from '@/api/parent'
import { fieldsOf } from '@/http/fields'
import { getStored, store } from '@/phone/storage'

const STORED_AS = 'sysRegion'

const treeIn = (value: unknown): RegionNode[] => (Array.isArray(value) ? value.filter((node) => fieldsOf(node).regionCode) : [])

/** The tree as it was last fetched; empty before that. */
export const cachedRegionTree = () => treeIn(getStored(STORED_AS))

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
  for (const index of indexs.slice(0, 2)) levels.push(levels.at(-1)?.[index]?.childList ?? [])
  return levels.map((regions) => regions.map(({ regionName, regionCode }) => ({ label: regionName, value: String(regionCode) })))
}

/** Looks codes up from the province down, as far as the tree knows them. Where the path breaks, the selector begins anew. */
export function findRegionInfo(tree: RegionNode[], codes: string[]) {
  const found = { indexs: [] as number[], names: [] as string[] }
  let level = tree
  for (const code of codes) {
    const index = level.findIndex(({ regionCode }) => String(regionCode) === code)
    const region = level[index]
    if (!region) return { ...found, indexs: [] }
    found.indexs.push(index)
    found.names.push(region.regionName)
    level = region.childList ?? []
  }
  return found
}
