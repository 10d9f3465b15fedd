/*
 * Checks which medal picture a profile gets, and which menu entries depend on the device and the
 * parent's role.
 */
import { expect, test } from 'vitest'
import { menuFor } from './menu'
import { medalNumber } from './profile'

// The medal's own number wins over the level: 3 gives picture 2, although level 5 would give 4.
// With neither, 1 is assumed, which gives picture 0.
test.each([
  [{ userMedalVO: { sort: 3, name: '' }, level: 5 }, 2],
  [{ userMedalVO: null, level: 5 }, 4],
  [{}, 0],
])('the medal of %o is picture %i', (profile, picture) => {
  expect(medalNumber(profile)).toBe(picture)
})

test('in a browser, the menu has only orders, badges and settings', () => {
  expect(menuFor('h5-phone').map(({ label }) => label)).toEqual(['我的订单', '我的徽章', '设置'])
  expect(menuFor('app-phone')).toHaveLength(10)
})

test.each([
  { role: undefined, isShown: true },
  { role: 1 as const, isShown: false },
  { role: 2 as const, isShown: true },
])('role $role sees "机构课程": $isShown', ({ role, isShown }) => {
  expect(menuFor('app-phone', role).some(({ label }) => label === '机构课程')).toBe(isShown)
})
