import type { BoundRegion } from '@/api/regionBinding'
import { regions, withNumericCodes, type Region } from '../../content/regions'
import { Refusal } from '../../refusal'
import { addParentFields, nextId, state, type Parent } from '../../state'

/* A shareholder may bind one province, one city and one district. No other shareholder can bind the same region. */

interface Bindings {
  boundRegions: BoundRegion[]
}

declare module '../../state' {
  interface Parent extends Bindings {}
}

addParentFields<Bindings>(() => ({ boundRegions: [] }))

const childrenOf = (nodes: Region[]) => nodes.flatMap(({ childList = [] }) => childList)

const CITY = 2

/** By binding type: province, city, district. `lowestRole` is the lowest `roleId` that may bind such a region. */
const LEVELS = new Map([
  [1, { lowestRole: 6, choices: regions }],
  [CITY, { lowestRole: 5, choices: childrenOf(regions) }],
  [3, { lowestRole: 4, choices: childrenOf(childrenOf(regions)) }],
])

const takenCodes = () => new Set(state.parents.flatMap(({ boundRegions }) => boundRegions.map(({ regionCode }) => regionCode)))

/** Returns the tree of regions. `occupy` is 1 for bound ones. */
export function regionTree() {
  const taken = takenCodes()
  const marked = (node: Region): object => ({
    ...withNumericCodes(node),
    occupy: Number(taken.has(node.regionCode)),
    childList: node.childList?.map(marked),
  })
  return regions.map(marked)
}

function checkRole({ profile: { roleId = 1 } }: Parent, type: number) {
  const level = LEVELS.get(type)
  if (!level) throw new Refusal('地区级别不正确')
  if (roleId < level.lowestRole) throw new Refusal('当前身份暂不支持绑定该级别的地区')
}

function findFreeRegion(type: number, code: unknown) {
  const region = LEVELS.get(type)?.choices.find(({ regionCode }) => regionCode === code)
  if (!region) throw new Refusal('地区不存在')
  if (takenCodes().has(region.regionCode)) throw new Refusal('该地区已被绑定')
  return { regionCode: region.regionCode, regionName: region.regionName }
}

export function takeRegion(parent: Parent, type: number, code: unknown) {
  const region = findFreeRegion(type, code)
  parent.boundRegions.push({ id: nextId(), type, ...region, oldRegionCode: null })
}

/** Binds a region. Accepts a region that the parent has bound already: the app asks again if the reply was lost. */
export function bindRegion(parent: Parent, type: number, code: unknown) {
  checkRole(parent, type)
  const bound = parent.boundRegions.find((region) => region.type === type)
  if (!bound) takeRegion(parent, type, code)
  else if (bound.regionCode !== code) throw new Refusal('该级别的地区已经绑定过了')
}

/** Replaces a bound city, which other shareholders can then bind. A city can be replaced only once, other regions never. */
export function changeRegion(parent: Parent, id: number, code: unknown) {
  const bound = parent.boundRegions.find((region) => region.id === id)
  if (!bound) throw new Refusal('绑定记录不存在')
  checkRole(parent, bound.type)
  if (bound.regionCode === code) return
  if (bound.type !== CITY) throw new Refusal('省份和区县不支持更换')
  if (bound.oldRegionCode) throw new Refusal('城市只能更换一次')
  Object.assign(bound, findFreeRegion(CITY, code), { oldRegionCode: bound.regionCode })
}
