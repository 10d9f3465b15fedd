/*
 * Checks the generated reviews at fixed positions in the list, and the picture and star text
 * derived from an id or a rating.
 */
import { expect, test } from 'vitest'
import { formatRemarkStars, getCourseGoodsRemarkAvatarUrl, getCourseGoodsRemarkList } from './remarks'

test('phones, texts, times and ratings repeat independently of each other', () => {
  const all = getCourseGoodsRemarkList()
  expect(all).toHaveLength(227)
  // Index 0 and each seventh one after it, up to 224, has the lower rating.
  expect(all.filter(({ rating }) => rating === 4)).toHaveLength(33)
  expect(all[0]).toMatchObject({ id: 1, phone: '139*******8', rating: 4, createTime: '刚刚' })
  expect([all[12]!.phone, all[20]!.remark, all[11]!.createTime]).toEqual([all[0]!.phone, all[0]!.remark, '刚刚'])
})

// For 17, 17 * 7 + 3 = 122 and 122 % 16 + 1 = 11.
test.each([
  [1, 'avatar (1).jpg'],
  [2, 'default-avatar.png'],
  [16, 'avatar (16).jpg'],
  [17, 'avatar (11).jpg'],
  [227, 'avatar (9).jpg'],
  ['x', 'avatar (1).jpg'],
])('review %s has the picture %s', (id, file) => expect(getCourseGoodsRemarkAvatarUrl(id).split('/').at(-1)).toBe(file))

test.each([
  [0, '★☆☆☆☆'],
  [3.5, '★★★★☆'],
  [9, '★★★★★'],
])('a rating of %d is %s', (rating, stars) => expect(formatRemarkStars(rating)).toBe(stars))
