import type { RegionNode } from '@/api/parent'
import type { BoundRegion } from '@/api/regionBinding'
import { findRegionPath } from '@/shared/regions/regions'

/** The levels of regions, largest first. `type` is also the level's depth in the tree of regions. */
export const LEVELS = [
  { mode: 'province', type: 1, title: '省', minRole: 6 },
  { mode: 'city', type: 2, title: '市', minRole: 5 },
  { mode: 'district', type: 3, title: '县区', minRole: 4 },
] as const

export type Level = (typeof LEVELS)[number]

/** What decides which regions a parent can bind: their role, the regions already bound, and the tree of all regions. */
interface Standing {
  roleId: number
  bindList: BoundRegion[]
  sysRegionList: RegionNode[]
}

export const isRegionSelectable = ({ occupy }: RegionNode) => occupy === undefined || occupy === 0
export const findByType = (bindList: BoundRegion[], type: number) => bindList.find((bound) => bound.type === type)

const canOperate = (level: Level, roleId: number) => roleId >= level.minRole
const isCityPageUnlocked = (roleId: number) => LEVELS.some((level) => canOperate(level, roleId))

function nameOf({ type, regionCode, regionName }: BoundRegion, tree: RegionNode[]) {
  const path = regionCode ? findRegionPath(tree, regionCode).slice(0, type) : []
  const names = path.map((node) => node.regionName).filter(Boolean)
  return names.join('-') || regionName
}

export function cardOf(level: Level, { roleId, bindList, sysRegionList }: Standing) {
  const bound = findByType(bindList, level.type)
  return { unlocked: canOperate(level, roleId), name: (bound && nameOf(bound, sysRegionList)) || '' }
}

/** Returns the toast that says why the parent can't bind a region of this level, or undefined if they can. */
export function refusalOfBinding(level: Level, { roleId, bindList, sysRegionList }: Standing) {
  const bound = findByType(bindList, level.type)
  if (!isCityPageUnlocked(roleId)) return '该功能尚未解锁，身份升级后可体验哦~'
  if (level.mode === 'province' && bound?.regionCode) return '省份已经设置好了，暂时不支持在线更换哦~'
  if (level.mode === 'district' && bound?.regionCode) return '区县已经设置好了，暂时不支持在线更换哦~'
  if (!canOperate(level, roleId)) return '当前身份暂不支持更换城市哦~'
  if (level.mode === 'city' && bound?.oldRegionCode) return '城市已经调整过一次啦，暂不支持再次更换哦~'
  const provinces = level.mode === 'province' ? sysRegionList.filter(isRegionSelectable) : sysRegionList
  if (!provinces.length) return '暂无可选地区'
}
