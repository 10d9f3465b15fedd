/*
 * Follows an address through the edit form: a saved row and a region tree become a form, the form
 * is checked for its first objection, and form and row together become the record to save. The
 * remaining tests cover malformed region trees in the storage, the columns of the picker, and who
 * gets to see a picked address.
 */
import { expect, test } from 'vitest'
import type { RegionNode } from '@/api/parent'
import { store } from '@/phone/storage'
import { cachedRegionTree, regionColumns } from '@/shared/regions/regions'
import { pickAddress, pickedAddressOf, type AddressRow } from './address'
import { formOf, objectionTo, recordOf } from './form'

const node = (regionCode: string, regionName: string, ...childList: RegionNode[]) => ({ regionCode, regionName, childList })
const TREE = [node('1', '江苏'), node('2', '浙江', node('21', '杭州', node('211', '上城'), node('212', '西湖')))]
/**
 * The region names differ from those in TREE, so a result shows whether a name came from the tree
 * or from the row.
 */
const ROW: AddressRow = {
  ...{ id: 5, userId: 7, name: '妈妈', phone: '13900000000', detailedAddress: '幸福路', isDefault: true },
  ...{ province: '2', city: '21', area: '212', provinceName: '旧省', cityName: '旧市', areaName: '旧区' },
}
const region = (...codes: string[]) => ({ region: { codes, names: codes, picks: [] } })

// With city 29 the lookup stops after 浙江, which leaves no picks. The codes still equal those of
// the row, so the city and district names are taken from there.
test.each([
  ['all is found', ROW, TREE, ['浙江', '杭州', '西湖'], [1, 0, 1], '浙江杭州西湖'],
  ['the city is unknown', { ...ROW, city: '29' }, TREE, ['浙江'], [], '浙江旧市旧区'],
  ['no tree is cached', ROW, [], [], [], '旧省旧市旧区'],
])('if %s, the form shows the regions that the tree contains, and saves a complete address', (_, row, tree, names, picks, saved) => {
  const form = formOf(row, tree)
  expect(form.region).toMatchObject({ names, picks })
  const { provinceName, cityName, areaName, area, isDefault } = recordOf(form, row)
  expect([provinceName + cityName + areaName, area, isDefault]).toEqual([saved, '212', 1])
})

test.each([[[null]], [[{}]], [{}], ['x'], [null]])('ignores %j in place of the stored regions', (stored) => {
  store('sysRegion', stored)
  expect(cachedRegionTree()).toEqual([])
})

test('the picker has one column more than picked regions, but at most 3', () => {
  expect([[], [1], [1, 0], [1, 0, 1]].map((picks) => regionColumns(TREE, picks).length)).toEqual([1, 2, 3, 3])
})

// Several cases have more than one gap, which pins the order of the checks: an empty phone is
// reported before an empty region.
test.each([
  [{}, undefined],
  [{ name: ' ', phone: '' }, '请输入收货人'],
  [{ phone: '', ...region() }, '请输入手机号'],
  [{ phone: '12900000000' }, '请输入正确的手机号'],
  [{ ...region(), detailedAddress: '' }, '请选择省份'],
  [region('2'), '请选择城市'],
  [region('2', '21'), '请选择区县'],
  [{ detailedAddress: ' ' }, '请输入详细地址'],
])('the objection to a form with %j is %s', (differing, objection) =>
  expect(objectionTo({ ...formOf(ROW, TREE), ...differing })).toBe(objection),
)

// Ids are compared as text, so 7 matches '7'. An address without a user id is shown to everyone,
// while a profile without ids matches no address that has one.
test.each([
  [7, { id: 7 }, true],
  ['7', { id: 7 }, true],
  [7, { id: 8, userId: 7 }, true],
  [undefined, { id: 8 }, true],
  [7, { id: 8, userId: 9 }, false],
  [7, {}, false],
])('an address picked by parent %j is shown to the parent with the profile %j: %s', (userId, profile, shown) => {
  pickAddress({ ...ROW, userId: userId as number })
  expect(!!pickedAddressOf(profile)).toBe(shown)
})
