import { mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { UserProfile } from '@/store/account'

/*
 * Everything that the back-end remembers: one plain object. Here stands only who the parents are. Each
 * matter adds its own fields to `Parent` or `State` beside its rules, and says with `keepForEachParent`
 * or `keepForAll` how they begin; `rules/signIns.ts` is a small example.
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

export const state = { nextId: 10001, parents: [] as Parent[] } as State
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
export function keepForEachParent<Matter extends Partial<Parent>>(empty: () => Matter) {
  emptyMatters.push(empty)
}

/** The same for a matter that belongs to no single parent. */
export function keepForAll<Matter extends Partial<State>>(empty: () => Matter) {
  emptyCommons.push(empty)
  complete(state, empty())
}

function completeParent(parent: Partial<Parent>) {
  for (const empty of emptyMatters) complete(parent, empty())
  return parent as Parent
}

keepForEachParent(() => ({
  password: '',
  profile: { name: '', nickname: '', imagePath: '', roleId: 1, viewStatus: 0, updateStatus: 0, roleInfoVOList: [] },
}))

export function newParent(phone: string) {
  const parent = completeParent({ id: nextId(), phone })
  state.parents.push(parent)
  return parent
}

let folder = ''
const stateFile = () => join(folder, 'state.json')
/** Where files may be kept beside the state; empty when nothing outlives the process. */
export const dataFolder = () => folder

/** Takes up what an earlier run saved in `dataFolder`; without a folder nothing outlives the process. */
export function openState(dataFolder: string | undefined, fresh: boolean) {
  folder = ''
  if (!dataFolder) return
  if (fresh) rmSync(dataFolder, { recursive: true, force: true })
  mkdirSync(dataFolder, { recursive: true })
  Object.assign(state, readSaved(join(dataFolder, 'state.json')))
  for (const empty of emptyCommons) complete(state, empty())
  state.parents.forEach(completeParent)
  // Only now: a file that could not be read is never written over.
  folder = dataFolder
}

const isParent = (value: unknown) => isRecord(value) && Number.isInteger(value.id) && typeof value.phone === 'string'
const isState = (value: unknown): value is Partial<State> =>
  isRecord(value) && Number.isInteger(value.nextId) && Array.isArray(value.parents) && value.parents.every(isParent)

function readSaved(file: string): Partial<State> {
  try {
    const saved: unknown = JSON.parse(readFileSync(file, 'utf8'))
    if (!isState(saved)) throw new Error('it holds no state')
    return saved
  } catch (cause) {
    if ((cause as NodeJS.ErrnoException).code === 'ENOENT') return {}
    throw new Error(`${file} is damaged and was left as it is: mend it, or begin anew with "npm start -- --fresh".`, { cause })
  }
}

function write() {
  if (!folder) return
  writeFileSync(`${stateFile()}.new`, JSON.stringify(state))
  renameSync(`${stateFile()}.new`, stateFile())
}

let pending: NodeJS.Timeout | undefined

/** Saves soon; many changes in a row are saved once. */
export function saveState() {
  pending ??= setTimeout(() => {
    pending = undefined
    write()
  }, 300)
}

process.on('exit', () => pending && write())
