/*
 * Checks the lookups in the region tree: one test goes through the storage with numeric codes, the
 * other passes a tree with string codes directly.
 */
import { expect, test } from 'vitest'
import { store } from '@/phone/storage'
import { cachedRegionTree, findRegionInfo, findRegionPath } from './regions'

const HANGZHOU = { regionCode: 21, regionName: '杭州', childList: [{ regionCode: 212, regionName: '西湖' }] }

test('finds a district by its code, or by the codes of province, city and district; codes may be stored as numbers', () => {
  store('sysRegion', [
    { regionCode: 1, regionName: '江苏' },
    { regionCode: 2, regionName: '浙江', childList: [HANGZHOU] },
  ])
  const tree = cachedRegionTree()
  const names = ['浙江', '杭州', '西湖']
  expect(findRegionPath(tree, '212').map(({ regionName }) => regionName)).toEqual(names)
  expect(findRegionInfo(tree, ['2', '21', '212'])).toEqual({ names, indexs: [1, 0, 0] })
  // City 21 is not among the children of 江苏, so the search ends there; the index 0 already found
  // is dropped.
  expect(findRegionInfo(tree, ['1', '21', '212'])).toEqual({ names: ['江苏'], indexs: [] })
})

test('finds a city without districts, which contains one district with the same name and code', () => {
  const town = { regionCode: '441900', regionName: '东莞市' }
  const tree = [
    { regionCode: '43', regionName: '湖南' },
    { regionCode: '44', regionName: '广东', childList: [{ ...town, childList: [town] }] },
  ]
  // The code can match twice because each one is searched only among the children of the region
  // before it.
  expect(findRegionInfo(tree, ['44', '441900', '441900'])).toEqual({ names: ['广东', '东莞市', '东莞市'], indexs: [1, 0, 0] })
})
