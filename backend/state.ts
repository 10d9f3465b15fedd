import { readdirSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import type { UserProfile } from '@/store/account'
import { watchChanges } from './changes'
import { dataFolder, LOCK_NAME, savingFailed, setDataFolder, tryToSave } from './dataFolder'
import { Journal, readState } from './journal'

/*
 * The state of the back-end: everything that it saves. This file declares only what identifies a parent. Each feature declares its
 * own fields of `Parent` or `State` beside its rules, and gives their initial values with `addParentFields` or `addSharedFields`;
 * `rules/signIns.ts` is a small example.
 */

/** Fields of the profile that are computed from other fields of the state. */
type Derived = 'id' | 'userId' | 'phone' | 'integral' | 'userMedalVO' | 'points' | 'isPassword' | 'isPayPassword' | 'isOpenId'

export interface Parent {
  id: number
  phone: string
  /** MD5 digest. Empty while no password is set. */
  password: string
  profile: Omit<UserProfile, Derived>
}

export interface State {
  nextId: number
  parents: Parent[]
}

const plainState = { nextId: 10001, parents: [] as Parent[] } as State
const tracked = watchChanges(plainState)
export const state = tracked.watched
export const nextId = () => state.nextId++

const isRecord = (value: unknown): value is Record<string, unknown> => !!value && typeof value === 'object' && !Array.isArray(value)

/** Adds the fields of `defaults` that `record` lacks, also in nested records. */
function addMissingFields(record: unknown, defaults: unknown) {
  if (!isRecord(record) || !isRecord(defaults)) return
  for (const [name, value] of Object.entries(defaults)) {
    if (name in record) addMissingFields(record[name], value)
    else record[name] = value
  }
}

const parentDefaults: (() => Partial<Parent>)[] = []
const sharedDefaults: (() => Partial<State>)[] = []

/** Declares the initial values of a feature's fields, for new parents and for those saved by a version without the feature. */
export function addParentFields<Fields extends Partial<Parent>>(getDefaults: () => Fields) {
  parentDefaults.push(getDefaults)
}

/** Declares the initial values of fields that all parents share. */
export function addSharedFields<Fields extends Partial<State>>(getDefaults: () => Fields) {
  sharedDefaults.push(getDefaults)
  addMissingFields(state, getDefaults())
}

function completeParent(parent: Partial<Parent>) {
  for (const getDefaults of parentDefaults) addMissingFields(parent, getDefaults())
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

/** Searches the plain state, as reading every parent through the Proxy of `state` is slow. */
export const parentWithId = (id: unknown): Parent | undefined =>
  state.parents[plainState.parents.findIndex((parent) => parent.id === Number(id))]

let journal: Journal | undefined

/** Loads the state that was saved in `folder`, or deletes it if `fresh`. Without a folder, nothing is loaded or saved. */
export function openState(folder: string | undefined, fresh = false) {
  setDataFolder('')
  journal?.close()
  journal = undefined
  if (!folder) return
  if (fresh) deleteSavedData(folder)
  Object.assign(plainState, readSaved(folder))
  for (const getDefaults of sharedDefaults) addMissingFields(plainState, getDefaults())
  plainState.parents.forEach(completeParent)
  // Last: if the saved data is damaged, `readSaved` throws, and nothing must be written to the folder.
  setDataFolder(folder)
}

/** The next id is kept: phones may still remember the ids of deleted parents and orders, which must not belong to new ones. */
function deleteSavedData(folder: string) {
  plainState.nextId = Math.max(plainState.nextId, nextIdIn(folder))
  for (const entry of readdirSync(folder)) if (entry !== LOCK_NAME) rmSync(join(folder, entry), { recursive: true })
}

function nextIdIn(folder: string) {
  try {
    return Number((readState(folder) as Partial<State> | undefined)?.nextId) || 0
  } catch {
    // The data is damaged. Deleting it is the way to start again.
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

function saveWholeState() {
  const next = new Journal(dataFolder(), plainState)
  journal?.close()
  journal = next
}

/** Saves the whole state. From now on, `saveState` adds only the changes. */
export function startSaving() {
  tracked.markSaved()
  if (dataFolder()) tryToSave(saveWholeState)
}

/** Saves what has changed. If that fails, undoes the changes and returns false. */
export function saveState() {
  const changes = tracked.changes()
  const isSaved = !changes.length || !dataFolder() || tryToSave(() => (journal ? journal.add(changes) : saveWholeState()))
  if (isSaved) tracked.markSaved()
  else tracked.undo()
  // Later, so that the current request need not wait for it.
  if (journal?.isLong) setImmediate(shortenJournal)
  return isSaved
}

/**
 * Runs `act` and saves what it has changed in the state. If `act` throws, or saving fails, its changes are undone. Changes that it
 * makes after an `await` are not covered.
 */
export function inTransaction<Result>(act: () => Result) {
  // Saves earlier changes, by sockets and timers, so that they are not undone with those of `act`.
  saveState()
  try {
    const result = act()
    if (!saveState()) throw savingFailed()
    return result
  } catch (error) {
    tracked.undo()
    throw error
  }
}

/** Replaces the journal, which has grown long, by the whole state. */
function shortenJournal() {
  try {
    if (journal?.isLong) saveWholeState()
  } catch {
    // The disk has no room for a second copy of the state. The old journal is still in use.
  }
}
