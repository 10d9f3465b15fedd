import { readdirSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import type { UserProfile } from '@/store/account'
import { watchChanges } from './changes'
import { dataFolder, LOCK, notKept, tryToKeep, useDataFolder } from './dataFolder'
import { Journal, readState } from './journal'

/*
 * Everything that the back-end remembers: one plain object. Here stands only who the parents are. Each
 * matter adds its own fields to `Parent` or `State` beside its rules, and says with `addParentFields`
 * or `addSharedFields` how they begin; `rules/signIns.ts` is a small example.
 */

/** What the profile tells of other matters is not kept twice. */
type Derived = 'id' | 'userId' | 'phone' | 'integral' | 'userMedalVO' | 'points' | 'isPassword' | 'isPayPassword' | 'isOpenId'

export interface Parent {
  id: number
  phone: string
  /** MD5 digest; empty until one was set. */
  password: string
  profile: Omit<UserProfile, Derived>
}

export interface State {
  nextId: number
  parents: Parent[]
}

const everything = { nextId: 10001, parents: [] as Parent[] } as State
const tracked = watchChanges(everything)
export const state = tracked.watched
export const nextId = () => state.nextId++

const isRecord = (value: unknown): value is Record<string, unknown> => !!value && typeof value === 'object' && !Array.isArray(value)

/** Gives `record` what it lacks of `empty`, at any depth. */
function complete(record: unknown, empty: unknown) {
  if (!isRecord(record) || !isRecord(empty)) return
  for (const [name, value] of Object.entries(empty)) {
    if (name in record) complete(record[name], value)
    else record[name] = value
  }
}

const emptyMatters: (() => Partial<Parent>)[] = []
const emptyCommons: (() => Partial<State>)[] = []

/** What a new parent has of a matter, and one that was saved before there was such a matter. */
export function addParentFields<Matter extends Partial<Parent>>(empty: () => Matter) {
  emptyMatters.push(empty)
}

/** The same for a matter that belongs to no single parent. */
export function addSharedFields<Matter extends Partial<State>>(empty: () => Matter) {
  emptyCommons.push(empty)
  complete(state, empty())
}

function completeParent(parent: Partial<Parent>) {
  for (const empty of emptyMatters) complete(parent, empty())
  return parent as Parent
}

addParentFields(() => ({
  password: '',
  profile: { name: '', nickname: '', imagePath: '', roleId: 1, viewStatus: 0, updateStatus: 0, roleInfoVOList: [] },
}))

export function newParent(phone: string) {
  state.parents.push(completeParent({ id: nextId(), phone }))
  return state.parents.at(-1)!
}

/** Looked for in the plain state: a search through the watched one would take longer than most answers. */
export const parentWithId = (id: unknown): Parent | undefined =>
  state.parents[everything.parents.findIndex((parent) => parent.id === Number(id))]

let journal: Journal | undefined

/** Takes up what an earlier run saved in `folder`; without one nothing outlives the process. */
export function openState(folder: string | undefined, fresh = false) {
  useDataFolder('')
  journal?.close()
  journal = undefined
  if (!folder) return
  if (fresh) forgetAll(folder)
  Object.assign(everything, readSaved(folder))
  for (const empty of emptyCommons) complete(everything, empty())
  everything.parents.forEach(completeParent)
  // Only now: what could not be read is never written over.
  useDataFolder(folder)
}

/** Phones remember orders and parents by their numbers all the same: none is given again. */
function forgetAll(folder: string) {
  everything.nextId = Math.max(everything.nextId, nextIdIn(folder))
  for (const entry of readdirSync(folder)) if (entry !== LOCK) rmSync(join(folder, entry), { recursive: true })
}

function nextIdIn(folder: string) {
  try {
    return Number((readState(folder) as Partial<State> | undefined)?.nextId) || 0
  } catch {
    // A fresh start is also the way out of damaged data.
    return 0
  }
}

const isParent = (value: unknown) => isRecord(value) && Number.isInteger(value.id) && typeof value.phone === 'string'
const isState = (value: unknown): value is Partial<State> =>
  isRecord(value) && Number.isInteger(value.nextId) && Array.isArray(value.parents) && value.parents.every(isParent)

function readSaved(folder: string): Partial<State> {
  try {
    const saved = readState(folder)
    if (saved === undefined) return {}
    if (!isState(saved)) throw new Error('it holds no state')
    return saved
  } catch (cause) {
    throw new Error(`The data in ${folder} is damaged and was left as it is: mend it, or begin anew with "npm start -- --fresh".`, {
      cause,
    })
  }
}

function saveWhole() {
  const next = new Journal(dataFolder(), everything)
  journal?.close()
  journal = next
}

/** Writes everything once; from here on each change is written by itself. */
export function startSaving() {
  tracked.settle()
  if (dataFolder()) tryToKeep(saveWhole)
}

/** Keeps what has changed, before anybody is told that it was done. What can't be kept is taken back. */
export function saveState() {
  const changes = tracked.changes()
  const isKept = !changes.length || !dataFolder() || tryToKeep(() => (journal ? journal.add(changes) : saveWhole()))
  if (isKept) tracked.settle()
  else tracked.undo()
  if (journal?.isLong) setImmediate(foldJournal)
  return isKept
}

/** What `act` changes is kept before it returns, or taken back when it fails. It changes nothing after a pause. */
export function allOrNothing<Result>(act: () => Result) {
  // What sockets and timers have changed before is not taken back with it.
  saveState()
  try {
    const result = act()
    if (!saveState()) throw notKept()
    return result
  } catch (error) {
    tracked.undo()
    throw error
  }
}

/** Between two answers, so that none waits for it. */
function foldJournal() {
  try {
    if (journal?.isLong) saveWhole()
  } catch {
    // No room for the whole: the journal goes on.
  }
}
