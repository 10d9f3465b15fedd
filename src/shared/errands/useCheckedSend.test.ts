/*
 * Checks that a name whose reply is lost ends up on the server once, and that the user reads a
 * fitting toast. `openForm` gives `useCheckedSend` a send function, a lookup and a failure text,
 * both functions working on one list of names. `adding` sets the faults for one attempt, sends the
 * name and runs the fake clock until the outcome is there.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { refusalOf } from '@/http/messages'
import { session } from '@/http/session'
import { toast } from '@/phone/screen'
import { onShownPage } from '@/phone/testing'
import { hasSameValues, useCheckedSend } from './useCheckedSend'

vi.mock('@/phone/screen')

const LOST = { errMsg: 'request:fail' }

/** Opens a form that adds a name to a list on the server. A name that is sent twice is added twice. */
function openForm() {
  const names: string[] = []
  // `losesRequest` fails before the name is stored and `losesReply` after it. `isAway` makes the
  // lookup fail as well, so the outcome stays unknown.
  const server = { losesRequest: false, losesReply: false, isAway: false, refusesLookup: false }
  const { add } = onShownPage(() => ({
    add: useCheckedSend(
      async (name: string) => {
        if (!name) throw refusalOf({ msg: '请填写姓名' })
        if (server.losesRequest || server.isAway) throw LOST
        names.push(name)
        if (server.losesReply) throw LOST
        return name
      },
      async (name) => {
        if (server.isAway) throw LOST
        if (server.refusesLookup) throw { statusCode: 500, data: { msg: '没有记录' } }
        // Returning undefined means that the server answered and lacks the name, unlike a throw.
        return names.find((known) => known === name)
      },
      '保存失败',
    ),
  }))
  /** Adds a name while the server has these faults. Returns the answer or, after a failure, the last toast. */
  async function adding(name: string, faults: Partial<typeof server> = {}) {
    // Resets the faults of the previous call first, so they last for one attempt.
    Object.assign(server, { losesRequest: false, losesReply: false, isAway: false, refusesLookup: false }, faults)
    const outcome = add(name).catch(() => vi.mocked(toast).mock.lastCall?.[0])
    // Waits inside the send run on fake timers and would not end without this.
    await vi.advanceTimersByTimeAsync(5000)
    return outcome
  }
  return { names, adding }
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.resetAllMocks()
  session.token = () => 'token'
})

test('after a lost reply the name is found; a lost request and a refusal are reported', async () => {
  const { names, adding } = openForm()
  expect(await adding('小米', { losesReply: true })).toBe('小米')
  expect(await adding('小麦', { losesRequest: true })).toBe('保存失败')
  expect(await adding('')).toBe('请填写姓名')
  expect(await adding('小麦')).toBe('小麦')
  expect(names).toEqual(['小米', '小麦'])
})

test('a name with an unknown outcome is looked up before it is sent again', async () => {
  const { names, adding } = openForm()
  names.push('小米')
  expect(await adding('小米', { isAway: true })).toBe('还没有结果，请稍后再试')
  expect(await adding('小米', { isAway: true })).toBe('还没有结果，请稍后再试')
  expect(await adding('小麦')).toBe('小麦')
  expect(await adding('小米')).toBe('小米')
  // '小米' is listed once, so the last attempt took it from the lookup instead of adding it again.
  expect(names).toEqual(['小米', '小麦'])
})

test('a name can be sent again if the server refuses to look for it', async () => {
  const { names, adding } = openForm()
  // The lookup fails with a status from the server, not with a lost connection, so the attempt
  // counts as failed and the name isn't held back.
  expect(await adding('小米', { losesRequest: true, refusesLookup: true })).toBe('保存失败')
  expect(await adding('小米', { refusesLookup: true })).toBe('小米')
  expect(names).toEqual(['小米'])
})

test('a record has the values that were sent, whatever it has for those that were not', () => {
  const record = { phone: 13900000001, total: 0, picture: null }
  // The phone matches as number and text. The 0 and the null don't count, because undefined was
  // sent for them.
  expect(hasSameValues(record, { phone: '13900000001', total: undefined, picture: undefined })).toBe(true)
  expect(hasSameValues(record, { phone: '13900000001', total: 100 })).toBe(false)
})
