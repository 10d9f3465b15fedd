/*
 * Checks which cities get a marker on the map and what its label says.
 */
import { expect, test } from 'vitest'
import { markersOf } from './markers'

test('cities without a position get no marker and are not counted', () => {
  // The text '30' is not a position, but latitude 0 is. The second city therefore gets id 1, which
  // also replaces its rank 0.
  const wordStudyCityVOList = [
    { regionName: '甲市', sort: 1, lat: '30' as never, lng: 120 },
    { sort: 0, lat: 30, lng: 120 },
    { regionName: '丙市', sort: 7, totalWordCount: 12, lat: 0, lng: 100 },
  ]
  expect(markersOf({ data: { wordStudyCityVOList } }).map(({ id, label }) => [id, label.content])).toEqual([
    [1, ' 第1名，词汇量 0'],
    [2, '丙市 第7名，词汇量 12'],
  ])
  expect(markersOf({})).toEqual([])
})
