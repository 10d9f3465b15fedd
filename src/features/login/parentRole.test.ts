/*
 * Checks the helpers for a parent's roles: whether a profile lists one, which roles can be chosen,
 * and how ids are joined. Plain objects serve as input, so nothing is mocked.
 */
import { expect, test } from 'vitest'
import { availableRoles, findParentRoleByKeyword, formatParentRoleIds, hasBoundParentRole } from './parentRole'

const role = (id: number, name: string, status = 0) => ({ id, name, status })

test('a parent has a role only if the profile lists one', () => {
  expect(hasBoundParentRole({ roleInfoVOList: [{ id: 1, name: '家长' }] })).toBe(true)
  for (const profile of [undefined, {}, { roleInfoVOList: [] }, { roleInfoVOList: null as never }]) {
    expect(hasBoundParentRole(profile)).toBe(false)
  }
})

test('the first available role whose name contains the keyword is found', () => {
  // Role 1 also contains the keyword, but its status is 1, so the search passes over it. It stops
  // at role 3, before the exact match 4.
  const roles = [role(1, '旧家长', 1), role(2, '推荐官'), role(3, '学生家长'), role(4, '家长')]
  expect(findParentRoleByKeyword(roles, '家长')?.id).toBe(3)
  expect(findParentRoleByKeyword(roles, '老师')).toBeUndefined()
  expect(availableRoles(roles).map(({ id }) => id)).toEqual([2, 3, 4])
  expect(availableRoles(null)).toEqual([])
})

test('role ids are joined in their order, without invalid ones', () => {
  expect(formatParentRoleIds([7, 0, -1, NaN, '3', Infinity, 5])).toBe('7,5')
  expect(formatParentRoleIds([0])).toBe('')
})
