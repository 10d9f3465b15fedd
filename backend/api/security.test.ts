/*
 * Checks the changes of password, payment password and phone number. Requests go through a client,
 * while the stored result is read from the parent object itself.
 */
import { expect, test } from 'vitest'
import { digestOf } from '../rules/passwords'
import { newClient } from '../testing'

test.each([
  ['updatePassword', 'password'],
  ['updatePayPassword', 'payPassword'],
] as const)("%s needs the right code, a digest and the parent's own id", async (endpoint, field) => {
  const { parent, post } = newClient()
  const change = { parentId: parent.id, code: '1234', password: digestOf('135790') }
  // Each fault replaces one field of a valid change: a wrong code, a password sent as plain
  // digits, or another parent's id.
  for (const fault of [{ code: '4321' }, { password: '135790' }, { parentId: newClient().parent.id }]) {
    expect((await post(`/parent/${endpoint}`, { ...change, ...fault })).code).toBe(500)
    expect(parent[field]).toBe('')
  }
  await post(`/parent/${endpoint}`, change)
  expect(parent[field]).toBe(change.password)
})

test('the phone number can be changed once in 30 days; the code sent to the old number is checked if there is one', async () => {
  const { parent, post } = newClient()
  const change = async (phone: string, smsCode?: string) =>
    (await post('/parent/updateParentInfo', { id: parent.id, phone, newSmsCode: '1234', smsCode })).msg
  expect(await change(parent.phone)).toBe('新手机号不能与原手机号一致')
  expect(await change('13600000011', '4321')).toBe('原手机号验证码错误')
  // The two refused attempts must not start the 30 days, or this change would fail.
  await change('13600000011', '1234')
  expect(await change('13600000012')).toContain('30天')
  expect(parent.phone).toBe('13600000011')
})
