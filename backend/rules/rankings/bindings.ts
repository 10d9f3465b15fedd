import type { RegionNode } from '@/api/parent'
import type { BoundRegion } from '@/api/regionBinding'
import { regions, withNumericCodes } from '../../content/regions'
import { Refusal } from '../../refusal'
import { addParentFields, nextId, state, type Parent } from '../../state'

/* A shareholder takes one province, one city and one district, and nobody else can have them. */

interface Bindings {
  boundRegions: BoundRegion[]
}

declare module '../../state' {
  interface Parent extends Bindings {}
}

addParentFields<Bindings>(() => ({ boundRegions: [] }))

const below = (nodes: RegionNode[]) => nodes.flatMap(({ childList = [] }) => childList)

const CITY = 2

/** By the type of a binding. */
const LEVELS = new Map([
  [1, { lowestRole: 6, choices: regions }],
  [CITY, { lowestRole: 5, choices: below(regions) }],
  [3, { lowestRole: 4, choices: below(below(regions)) }],
])

const takenCodes = () => new Set(state.parents.flatMap(({ boundRegions }) => boundRegions.map(({ regionCode }) => regionCode)))

/** The tree of regions, with those marked that are taken. */
export function regionTree() {
  const taken = takenCodes()
  const marked = (node: RegionNode): object => ({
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

function freeRegion(type: number, code: unknown) {
  const region = LEVELS.get(type)?.choices.find(({ regionCode }) => regionCode === code)
  if (!region) throw new Refusal('地区不存在')
  if (takenCodes().has(region.regionCode)) throw new Refusal('该地区已被绑定')
  return { regionCode: region.regionCode, regionName: region.regionName }
}

export function takeRegion(parent: Parent, type: number, code: unknown) {
  const region = freeRegion(type, code)
  parent.boundRegions.push({ id: nextId(), type, ...region, oldRegionCode: null })
}

/** To ask again for what one has, as the app does after a lost reply, is no error. */
export function bindRegion(parent: Parent, type: number, code: unknown) {
  checkRole(parent, type)
  const bound = parent.boundRegions.find((region) => region.type === type)
  if (!bound) takeRegion(parent, type, code)
  else if (bound.regionCode !== code) throw new Refusal('该级别的地区已经绑定过了')
}

/** Only a city can be changed, and only once. The old one is free again. */
export function changeRegion(parent: Parent, id: number, code: unknown) {
  const bound = parent.boundRegions.find((region) => region.id === id)
  if (!bound) throw new Refusal('绑定记录不存在')
  checkRole(parent, bound.type)
  if (bound.regionCode === code) return
  if (bound.type !== CITY) throw new Refusal('省份和区县不支持更换')
  if (bound.oldRegionCode) throw new Refusal('城市只能更换一次')
  Object.assign(bound, freeRegion(CITY, code), { oldRegionCode: bound.regionCode })
}
