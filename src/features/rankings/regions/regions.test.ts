/*
 * Checks what a parent may bind at each level of regions, and what the cards show. The cases
 * combine a role, the regions already bound and a small tree in which 丁区 lies in 丙市 and 丙市 in 乙省.
 */
import { expect, test } from 'vitest'
import type { RegionNode } from '@/api/parent'
import type { BoundRegion } from '@/api/regionBinding'
import { cardOf, isRegionSelectable, LEVELS, refusalOfBinding } from './regions'

const [province, city, district] = LEVELS
const node = (regionCode: string, regionName: string, childList?: RegionNode[]) => ({ regionCode, regionName, childList })
const sysRegionList = [node('1', '甲省'), node('2', '乙省', [node('21', '丙市', [node('211', '丁区')])])]
/**
 * The code 211 is that of the district, whatever the type. Cases that need another code or an
 * earlier one override it through `more`.
 */
const bound = (type: number, more: Partial<BoundRegion> = {}) => [{ id: 1, type, regionCode: '211', regionName: '旧名', ...more }]

// The order of the checks decides the message. Role 3 can bind nothing and hears that first, even
// with a district bound. A bound province is reported before the role is compared, but a city's
// earlier change only after it: role 4 gets the message about the role. A binding of another type
// does not matter.
test.each([
  [district, 3, bound(3), '该功能尚未解锁，身份升级后可体验哦~'],
  [district, 4, [], undefined],
  [district, 4, bound(3), '区县已经设置好了，暂时不支持在线更换哦~'],
  [city, 4, bound(2, { oldRegionCode: '22' }), '当前身份暂不支持更换城市哦~'],
  [city, 5, bound(2), undefined],
  [city, 5, bound(2, { oldRegionCode: '22' }), '城市已经调整过一次啦，暂不支持再次更换哦~'],
  [province, 5, [], '当前身份暂不支持更换城市哦~'],
  [province, 4, bound(1), '省份已经设置好了，暂时不支持在线更换哦~'],
  [province, 6, bound(3), undefined],
])('a tap on a card, case %#', (level, roleId, bindList, refusal) => {
  expect(refusalOfBinding(level, { roleId, bindList, sysRegionList })).toBe(refusal)
})

test('occupied provinces can not be chosen as a province, but their cities and districts can', () => {
  // Role 6 is enough for the three levels, so that only the occupied province can cause a refusal.
  const standing = { roleId: 6, bindList: [], sysRegionList: [{ ...node('1', '甲省'), occupy: 1 }] }
  expect(LEVELS.map((level) => refusalOfBinding(level, standing))).toEqual(['暂无可选地区', undefined, undefined])
  expect(refusalOfBinding(city, { ...standing, sysRegionList: [] })).toBe('暂无可选地区')
})

test('a region is selectable if `occupy` is the number 0 or missing', () => {
  const marks = [undefined, 0, 1, '0', null]
  expect(marks.filter((occupy) => isRegionSelectable({ occupy } as RegionNode))).toEqual([undefined, 0])
})

// The path is cut at the card's level, so a city card with a district's code ends at the city. The
// unknown code 99 falls back to the name stored with the binding.
test.each([
  [district, '211', '乙省-丙市-丁区'],
  [city, '211', '乙省-丙市'],
  [city, '99', '旧名'],
])('a card shows the path to its region', (level, regionCode, name) => {
  expect(cardOf(level, { roleId: 5, bindList: bound(level.type, { regionCode }), sysRegionList })).toEqual({ unlocked: true, name })
})
