import { once } from 'node:events'
import { appendFileSync, mkdtempSync, rmSync, symlinkSync, unlinkSync, writeFileSync } from 'node:fs'
import { createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { claimFolder, LOCK } from './dataFolder'
import { seedDemoParent } from './demo'
import { readState } from './journal'
import { letClassmatesInvite } from './rules/team/demo'
import { nextId, openState, saveState, startSaving, state } from './state'
import { newClient } from './testing'

let folder = ''
const changes = () => join(folder, 'changes.jsonl')

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'lumetta-'))
  openState(folder)
})
afterEach(() => {
  openState(undefined)
  rmSync(folder, { recursive: true })
})

const plain = (value: unknown): unknown => JSON.parse(JSON.stringify(value))

test('the disk has whatever was changed, in whichever way', () => {
  startSaving()
  const { parent } = newClient()
  const student = (id: number, name: string) => ({ id, name, phone: '13700000001', formal: false, isDefault: false })
  const ways = [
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
  for (const change of ways) {
    change()
    saveState()
    expect(readState(folder), String(change)).toEqual(plain(state))
  }
  // A crash in the middle of a line.
  appendFileSync(changes(), '[[["nextId"],')
  expect(readState(folder)).toEqual(plain(state))
})

test("a full disk is told in a sentence; what it can't keep is refused, and kept again once there is room", async () => {
  const told = vi.spyOn(console, 'error').mockImplementation(() => {})
  const { parent, post, get } = newClient()
  symlinkSync('/dev/full', changes())
  startSaving()
  const rename = (name: string) => post('/parent/updateParentInfo', { name })
  for (const name of ['小满', '小川']) expect(await rename(name)).toMatchObject({ code: 500, msg: '服务器暂时无法保存数据，请稍后再试' })
  expect(parent.profile.name).toBe('')
  expect(await get('/parent/getUserInfo')).toMatchObject({ code: 0 })
  expect(told.mock.calls).toEqual([[expect.stringContaining('no space left')]])

  unlinkSync(changes())
  startSaving()
  expect(await rename('小满')).toMatchObject({ code: 0 })
  expect(readState(folder)).toEqual(plain(state))
})

test('a fresh start gives no number again that phones may remember', () => {
  writeFileSync(join(folder, 'state.json'), JSON.stringify({ nextId: 90_000, parents: [] }))
  openState(folder, true)
  expect([nextId(), readState(folder)]).toEqual([90_000, undefined])
  writeFileSync(join(folder, 'state.json'), '{"nextId')
  openState(folder, true)
  expect(nextId()).toBe(90_001)
})

test('whoever is made up after a fresh start has a phone number of their own', () => {
  openState(folder, true)
  seedDemoParent()
  letClassmatesInvite()
  const phones = state.parents.map(({ phone }) => phone)
  expect(phones.filter((phone) => !/^1[3-9]\d{9}$/.test(phone))).toEqual([])
  expect(new Set(phones).size).toBe(phones.length)
})

test('a folder belongs to one server, and to the next as soon as that one has ended', async () => {
  const stopped = createServer((newcomer) => setTimeout(() => (stopped.close(), newcomer.destroy()), 50))
  await once(stopped.listen(join(folder, LOCK)), 'listening')
  expect(await claimFolder(folder)).toBe(true)
  expect(await claimFolder(folder, 100)).toBe(false)
})
