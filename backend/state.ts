import { mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { PostalAddress } from '@/api/parent'
import type { UserProfile } from '@/store/account'

/*
 * Everything that the back-end remembers: one plain object. Each path group reads and changes it
 * through the parent whose token came with the request.
 */

/** A day's study, as the home tab, the calendar and the posters show it. */
export interface StudyDay {
  seconds: number
  newWords: number
  sentences: number
  reviews: number
  readings: number
  /** What was finished, each `bookId:businessId:source:type`: coins come once a day. */
  done: string[]
}

export interface GroupProgress {
  /** The three study steps are done. */
  isFinish: boolean
  star: number
}

export interface UnitProgress {
  /** The unit's three tests that were passed. */
  sound: boolean
  dictation: boolean
  chinese: boolean
}

export interface BookProgress {
  /** Where the child studies now, and the level submitted last. */
  groupId: number | null
  lastGroupId: number | null
  groups: Record<number, GroupProgress>
  units: Record<number, UnitProgress>
}

export interface ReviewPlan {
  id: number
  bookId: number
  groupId: number
  /** Local day, "YYYY-MM-DD". */
  day: string
}

/** A finished level, vocabulary test or game, kept for its result page. */
export interface StudyResult {
  id: number
  kind: string
  time: string
  detail: unknown
}

export interface Parent {
  id: number
  phone: string
  /** MD5 digest; empty until one was set. */
  password: string
  profile: Omit<UserProfile, 'id' | 'userId' | 'phone' | 'integral' | 'userMedalVO'>
  coins: number
  coinLog: { time: string; amount: number; reason: string }[]
  bookId: number | null
  shelf: number[]
  books: Record<number, BookProgress>
  days: Record<string, StudyDay>
  reviews: ReviewPlan[]
  results: StudyResult[]
  /** Days with a sign-in, oldest first. */
  signIns: string[]
  /** Statuses by task code: those of one day, and those that are done once. */
  tasks: { day: string; daily: Record<string, number>; once: Record<string, number> }
  /** Highest medal that was announced, and the medals whose reward was taken. */
  medals: { announced: number; claimed: number[] }
  /** Wrong words by notebook: "battle", or "unit:" and the unit's id. */
  mistakes: Record<string, { wordId: number; time: string }[]>
  students: { id: number; name: string; phone: string; formal: boolean; isDefault: boolean }[]
  addresses: PostalAddress[]
  /** Who invited this parent, and on which local day. */
  inviterId?: number
  invitedOn?: string
  /** Orders of trial courses whose student still has to be named. */
  unfilledOrders: number[]
}

export interface State {
  nextId: number
  parents: Parent[]
  /** Who signed in with which token, and until when. Only the latest token of a parent counts. */
  tokens: Record<string, { parentId: number; until: number; latest: boolean }>
  /** Content errors that parents reported. */
  feedback: unknown[]
}

let folder = ''
export const state: State = { nextId: 10001, parents: [], tokens: {}, feedback: [] }
export const nextId = () => state.nextId++

const stateFile = () => join(folder, 'state.json')
/** Where files may be kept beside the state; empty when nothing outlives the process. */
export const dataFolder = () => folder

/** Takes up what an earlier run saved in `folder`; without a folder nothing outlives the process. */
export function openState(dataFolder: string | undefined, fresh: boolean) {
  if (!dataFolder) return
  folder = dataFolder
  if (fresh) rmSync(folder, { recursive: true, force: true })
  mkdirSync(folder, { recursive: true })
  try {
    Object.assign(state, JSON.parse(readFileSync(stateFile(), 'utf8')))
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'ENOENT') throw error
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

export function newParent(phone: string): Parent {
  const parent: Parent = {
    id: nextId(),
    phone,
    password: '',
    profile: { name: '', nickname: '', imagePath: '', roleId: 1, points: 0, viewStatus: 0, updateStatus: 0, roleInfoVOList: [] },
    coins: 0,
    coinLog: [],
    bookId: null,
    shelf: [],
    books: {},
    days: {},
    reviews: [],
    results: [],
    signIns: [],
    tasks: { day: '', daily: {}, once: {} },
    medals: { announced: 0, claimed: [] },
    mistakes: {},
    students: [],
    addresses: [],
    unfilledOrders: [],
  }
  state.parents.push(parent)
  return parent
}
