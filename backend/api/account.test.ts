/*
 * Sends requests to the back-end through clients from newClient, each signed in as a parent of its
 * own, and checks the replies as well as the parent object itself. That object is live state
 * shared with the back-end, so coins, phone and sign-ins can be read from it right after a
 * request. The outcome is in the `code` of a reply: 0 for success, 500 for a refusal, 2004 for a
 * guest. Where ownership matters, a second client plays the other parent, who must stay unchanged
 * or get nothing.
 */
import { expect, test, vi } from 'vitest'
import type { PostalAddress, RegionNode, TaskConfig, UserProfile } from '@/api/parent'
import type { Paged } from '@/api/records'
import type { DictionaryWord, DictionaryWordCategory } from '@/api/dictionaryWord'
import { backend } from '../app'
import { today } from '../rules/ledger'
import { newClient } from '../testing'
import { accountControls } from '../updates'

/**
 * Only the code is compared, so a refusal may carry whatever message fits the case.
 */
const refused = expect.objectContaining({ code: 500 })
const done = expect.objectContaining({ code: 0 })
const password = 'e10adc3949ba59abbe56e057f20f883e'

// The same login is refused first and accepted last, which shows that the reset in between made
// the password valid. The attempt with code 0000 must come before the successful one, or it would
// prove less.
test('a password can be set with the code of a text message, and then used to sign in', async () => {
  const { parent, post } = newClient()
  const { phone } = parent
  expect(await post('/parent/login', { phone, password })).toEqual(refused)
  expect(await post('/parent/forgetPassword', { phone, code: '0000', password })).toEqual(refused)
  expect(await post('/parent/forgetPassword', { phone, code: '1234', password })).toEqual(done)
  // `replace` with a string changes only the first "e", here the first character. The result has
  // the same length and differs in one place, so a near match must be refused, too.
  expect(await post('/parent/login', { phone, password: password.replace('e', 'f') })).toEqual(refused)
  expect(await post('/parent/login', { phone, password })).toMatchObject({ code: 0, data: { token: expect.any(String) } })
})

test('a profile update changes only the sent fields, and only for the signed-in parent', async () => {
  const other = newClient()
  const { parent, get, post } = newClient({ coins: 5 })
  // `integral` and `roleId` are sent along but must be ignored: the profile read below still has
  // the 5 coins the client began with, and role 1.
  await post('/parent/updateParentInfo', { id: parent.id, name: '小明妈妈', integral: 999, roleId: 6 })
  expect(await post('/parent/updateParentInfo', { id: other.parent.id, name: '别人' })).toEqual(refused)
  // This update leaves out the name. The name from the first update must survive it, so absent
  // fields may not be stored as empty.
  await post('/parent/updateParentInfo', { id: parent.id, cityName: '南京市' })
  const { data } = await get<UserProfile>('/parent/getUserInfo')
  expect(data).toMatchObject({ id: parent.id, name: '小明妈妈', cityName: '南京市', integral: 5, roleId: 1 })
  expect(other.parent.profile.name).toBe('')
})

test('a new phone number needs the code sent to it, and must not belong to another parent', async () => {
  const other = newClient()
  const { parent, post } = newClient()
  // The id is the parent's own in each call, so a refusal can come only from the code or the phone
  // number.
  const change = (phone: string, newSmsCode: string) => post('/parent/updateParentInfo', { id: parent.id, phone, newSmsCode })
  expect(await change('13600000001', '9999')).toEqual(refused)
  // The code is accepted here, as the next call shows, so it is the number already in use that
  // causes the refusal.
  expect(await change(other.parent.phone, '1234')).toEqual(refused)
  expect(await change('13600000001', '1234')).toEqual(done)
  expect(parent.phone).toBe('13600000001')
})

test('simultaneous requests for the same coins get them once', async () => {
  const { parent, get, post } = newClient()
  // Both requests start before either is awaited. A handler that checked for today's sign-in,
  // waited, and only then stored it would pay 2 coins and list the day twice.
  await Promise.all([get('/parent/doSign'), get('/parent/doSign')])
  expect(parent).toMatchObject({ coins: 1, signIns: [today()] })

  const taskId = 2
  // A task can't be claimed before it was reported as done, so the order is report, then claim.
  expect(await post('/parent/completeTask', { taskId })).toEqual(refused)
  await post('/parent/updateTaskStatus', { taskId, status: 1 })
  const claims = await Promise.all([post('/parent/completeTask', { taskId }), post('/parent/completeTask', { taskId })])
  // Either of the two claims may win, so the codes are sorted before the comparison: one 0 and one
  // 500.
  expect(claims.map(({ code }) => code).sort()).toEqual([0, 500])
  // Reporting the task again after the claim must not open it for a second payment on the same
  // day.
  await post('/parent/updateTaskStatus', { taskId, status: 1 })
  expect(await post('/parent/completeTask', { taskId })).toEqual(refused)
  // One coin comes from the sign-in and five from the single successful claim.
  expect(parent.coins).toBe(1 + 5)
})

test('daily tasks are reset at midnight, the others are not', async () => {
  // Months count from 0, so this is 31 May, one minute before midnight. Only Date is faked: timers
  // keep running, and requests that wait for one still finish.
  vi.useFakeTimers({ now: new Date(2026, 4, 31, 23, 59), toFake: ['Date'] })
  const { get, post } = newClient()
  const statuses = async () => {
    const { todayTask, disposableTask } = (await get<TaskConfig>('/parent/getTaskConfig')).data
    // Keeps the codes of tasks whose status is not 0, in one list for the daily tasks and one for
    // the others.
    return [todayTask, disposableTask].map((tasks) => tasks.filter(({ status }) => status).map(({ taskCode }) => taskCode))
  }
  await post('/parent/updateTaskStatus', { taskId: 2, status: 1 })
  await post('/parent/updateTaskStatus', { taskId: 101, status: 1 })
  expect(await statuses()).toEqual([['WORD_STUDY'], ['NEW_PARENT']])
  // The first moment of 1 June. Nothing is requested between the two readings except the task list
  // itself, so the reset must follow from the date alone.
  vi.setSystemTime(new Date(2026, 5, 1, 0, 0))
  expect(await statuses()).toEqual([[], ['NEW_PARENT']])
  // Without this the faked date would stay in force for the tests that follow.
  vi.useRealTimers()
})

test("at most one address is the default; another parent's addresses can't be deleted", async () => {
  const stranger = newClient()
  const { get, post } = newClient()
  const address = { name: '小明妈妈', phone: '13900000000', detailedAddress: '幸福路 1 号' }
  // The requests run one after the other, as their order matters: the second default must take
  // over from the first, and the third address must leave the default alone.
  for (const isDefault of [1, 1, 0]) expect(await post('/parent/insertUserAddress', { ...address, isDefault })).toMatchObject({ data: 1 })
  const list = async () => (await get<Paged<PostalAddress>>('/parent/selectUserAddress?pageNum=1&pageSize=10')).data.list
  // The default address comes first in the list, so `chosen` is the default and `last` is one that
  // is not.
  const [chosen, , last] = await list()
  expect((await list()).map(({ isDefault }) => isDefault)).toEqual([1, 0, 0])
  // Only the id and the flag are sent. The list must then show the address on top with its name
  // kept, and the former default with 0.
  await post('/parent/updateUserAddress', { id: last!.id, isDefault: 1 })
  expect(await list()).toMatchObject([{ id: last!.id, name: address.name, isDefault: 1 }, { isDefault: 0 }, { isDefault: 0 }])
  // The stranger is signed in, so this is refused because of the owner of the address. The same
  // request from the owner succeeds next.
  expect(await stranger.post(`/parent/deleteUserAddress?id=${chosen!.id}`)).toEqual(refused)
  expect(await post(`/parent/deleteUserAddress?id=${chosen!.id}`)).toMatchObject({ data: 1 })
  expect(await list()).toHaveLength(2)
})

test("temporary students can be added and deleted; another parent's student is found only by name and phone", async () => {
  // This student belongs to the first client. The second client, which makes all requests below,
  // has none of its own at the start.
  const student = { id: 1, name: '小明', phone: '13900000000', formal: true, isDefault: false }
  newClient({ students: [student] })
  const { get, post } = newClient()
  const { data } = await post<{ id: number }>('/parent/addTemporaryStudent', { name: '小红', phone: '13900000001' })
  expect(await get('/parent/getTemporaryStudent')).toMatchObject({ data: [{ name: '小红' }] })
  await post(`/parent/deleteTemporaryStudent?id=${data.id}`)
  expect(await get('/parent/getTemporaryStudent')).toMatchObject({ data: [] })
  const search = (name: string) => get(`/parent/goods/queryStudentList?name=${encodeURIComponent(name)}&phone=13900000000`)
  expect(await search('小明')).toMatchObject({ data: [{ id: 1, nickname: '小明' }] })
  // The phone number alone is not enough: an empty name must find nobody instead of matching every
  // name.
  expect(await search('')).toMatchObject({ data: [] })
  // Being able to find a student gives no right to change it. Student 1 belongs to the other
  // parent, so it can't become this parent's default.
  expect(await post('/parent/setStudentIsDefault?studentId=1')).toEqual(refused)
})

test('every city has districts', async () => {
  const { data } = await newClient().get<RegionNode[]>('/parent/getSysRegion')
  const cities = data.flatMap(({ childList }) => childList!)
  // Without this check an empty region tree would pass the next one, which only looks for cities
  // that lack districts.
  expect(cities.length).toBeGreaterThan(300)
  expect(cities.filter(({ childList }) => !childList?.length)).toEqual([])
})

test('only pictures can be uploaded', async () => {
  const { upload } = newClient()
  const png = new Uint8Array([0x89, 0x50, 0x4e, 0x47, 13, 10, 26, 10, 0, 0, 0, 0])
  const sent = await upload('/parent/uploadImage', 'file', new File([png], 'a.png', { type: 'image/png' }))
  expect(sent).toMatchObject({ code: 0, data: { path: expect.stringMatching(/\.png$/) } })
  // File name and declared type are the same as in the accepted upload. Only the content differs,
  // so the content must decide.
  expect(await upload('/englishWordFeedback/img', 'img', new File(['<script>'], 'a.png', { type: 'image/png' }))).toEqual(refused)
})

// The requests go straight to the back-end, without a client and so without a sign-in. They have
// no body either: the guest must be turned away before the body matters.
test.each(['uploadImage', 'updateParentInfo'])('%s is refused to a guest', async (endpoint) => {
  const reply = await backend.request(`/oku-api/parent/${endpoint}`, { method: 'POST' })
  expect(await reply.json()).toMatchObject({ code: 2004 })
})

test('flashcards are found by name and come in pages', async () => {
  const { get, post } = newClient()
  const search = (name: string) =>
    post<Paged<DictionaryWordCategory>>('/parent/dictionaryWord/getDictionaryWordCategory', { name, pageNum: 1 })
  const [fruit] = (await search('水果')).data.list
  // The English name in capitals must find the category that the Chinese name found. Other
  // categories may match as well, so the list only has to contain it.
  expect((await search('FRUIT')).data.list).toContainEqual(fruit)
  expect((await search('没有')).data).toMatchObject({ list: [], total: 0 })
  const words = `/parent/dictionaryWord/getDictionaryWordByCategoryId?id=${fruit!.id}&pageSize=5`
  const pages = await Promise.all([1, 2].map((pageNum) => get<Paged<DictionaryWord>>(`${words}&pageNum=${pageNum}`)))
  // `total` counts the whole category, while the list holds one page. Each `{}` matches any word,
  // but the array must have exactly five entries.
  expect(pages[0]!.data).toMatchObject({
    total: fruit!.totalCount,
    list: [{ name: 'apple', partOfSpeech: 'n.', definition: '苹果' }, {}, {}, {}, {}],
  })
  expect(pages[1]!.data.list[0]!.id).not.toBe(pages[0]!.data.list[0]!.id)
})

test('an update is offered only to the parent for whom it was announced', async () => {
  const other = newClient()
  const { parent, get } = newClient()
  // The reply below has `update: true`, which is not part of this offer, so it is added on the
  // way.
  const body = JSON.stringify({ parentId: parent.id, version: '9.0.0', offer: { force: true } })
  await accountControls.request('/update', { method: 'POST', body })
  const newest = '/api/public/config/selectAppPackageNew'
  expect(await get(newest)).toMatchObject({
    data: { configCode: '9.0.0', installationPackageAddress: `packages/${parent.id}/lumetta.wgt` },
  })
  // An empty path with a query reaches the API's own address, where the second check for updates
  // is answered.
  expect(await get('?version=1.0.6&platform=android')).toMatchObject({ code: 0, data: { update: true, force: true } })
  expect(await other.get('?version=1.0.6&platform=android')).toMatchObject({ code: 0, data: { update: false } })
})
