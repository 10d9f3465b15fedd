/*
 * Checks how the state gets to disk and back. Before each test, `openState` attaches a new
 * temporary folder to the one state that the module holds, so parents added by an earlier test
 * stay in memory. The tests on saving change that state directly or by requests, then compare it
 * with what `readState` finds in the folder.
 */
import { once } from 'node:events'
import { appendFileSync, mkdtempSync, rmSync, symlinkSync, unlinkSync, writeFileSync } from 'node:fs'
import { createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { LOCK_NAME, lockFolder } from './dataFolder'
import { addDemoAccounts } from './demo'
import { readState } from './journal'
import { addClassmateInvitations } from './rules/team/demo'
import { nextId, openState, saveState, startSaving, state } from './state'
import { newClient } from './testing'

let folder = ''
const changes = () => join(folder, 'changes.jsonl')

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'lumetta-'))
  openState(folder)
})
afterEach(() => {
  // Closes the journal before its folder is deleted.
  openState(undefined)
  rmSync(folder, { recursive: true })
})

const withoutProxies = (value: unknown): unknown => JSON.parse(JSON.stringify(value))

test('changes of every kind are saved', () => {
  startSaving()
  const { parent } = newClient()
  const student = (id: number, name: string) => ({ id, name, phone: '13700000001', formal: false, isDefault: false })
  // Each change builds on the one before: the ids go from 1, 2, 3 to 3, 2, 1 by the reversal, to
  // 2, 1 by the filter and to 1 by the splice.
  const kinds = [
    () => parent.students.push(student(1, '一'), student(2, '二'), student(3, '三')),
    () => (parent.students[1]!.name = '四'),
    () => parent.students.reverse(),
    () => (parent.students = parent.students.filter(({ id }) => id !== 3)),
    () => (parent.students.find(({ id }) => id === 1)!.isDefault = true),
    () => parent.students.splice(0, 1),
    () => Object.assign(parent.profile, { name: '林晓' }),
    () => delete state.tokens[Object.keys(state.tokens)[0]!],
    () => newClient({ coins: 5 }),
  ]
  for (const change of kinds) {
    change()
    saveState()
    // Comparing after each step, with the function's source as the message, shows which kind of
    // change was lost.
    expect(readState(folder), String(change)).toEqual(withoutProxies(state))
  }
  // The process has crashed while it wrote a line.
  appendFileSync(changes(), '[[["nextId"],')
  expect(readState(folder)).toEqual(withoutProxies(state))
})

test('while the disk is full, changes are refused and one error is logged; afterwards they are saved again', async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  const { parent, post, get } = newClient()
  // Every write to this Linux device fails with "no space left", so the journal's file can't grow.
  symlinkSync('/dev/full', changes())
  startSaving()
  const rename = (name: string) => post('/parent/updateParentInfo', { name })
  // Two attempts, as the second failure must not be logged again.
  for (const name of ['小满', '小川']) expect(await rename(name)).toMatchObject({ code: 500, msg: '服务器暂时无法保存数据，请稍后再试' })
  // The failed save has undone the change in memory too.
  expect(parent.profile.name).toBe('')
  expect(await get('/parent/getUserInfo')).toMatchObject({ code: 0 })
  expect(logged.mock.calls).toEqual([[expect.stringContaining('no space left')]])

  unlinkSync(changes())
  startSaving()
  expect(await rename('小满')).toMatchObject({ code: 0 })
  expect(readState(folder)).toEqual(withoutProxies(state))
})

test('a fresh start does not reuse ids', () => {
  writeFileSync(join(folder, 'state.json'), JSON.stringify({ nextId: 90_000, parents: [] }))
  openState(folder, true)
  expect([nextId(), readState(folder)]).toEqual([90_000, undefined])
  // No id can be read from this broken file, so the counter in memory, now 90,001, decides.
  writeFileSync(join(folder, 'state.json'), '{"nextId')
  openState(folder, true)
  expect(nextId()).toBe(90_001)
})

test('demo parents and simulated classmates have valid and different phone numbers', () => {
  openState(folder, true)
  addDemoAccounts()
  addClassmateInvitations()
  const phones = state.parents.map(({ phone }) => phone)
  expect(phones.filter((phone) => !/^1[3-9]\d{9}$/.test(phone))).toEqual([])
  expect(new Set(phones).size).toBe(phones.length)
})

test('a data folder can be locked when the server that uses it has ended, and then by no other', async () => {
  // Still holds the lock when `lockFolder` connects, and gives it up 50 ms later.
  const endingServer = createServer((connection) => setTimeout(() => (endingServer.close(), connection.destroy()), 50))
  await once(endingServer.listen(join(folder, LOCK_NAME)), 'listening')
  expect(await lockFolder(folder)).toBe(true)
  expect(await lockFolder(folder, 100)).toBe(false)
})
