import { array, assert, asyncProperty, constantFrom } from 'fast-check'
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { sendErrand, type ErrandRequest } from '@/api/errand'
import { idempotency } from '@/http/idempotency'
import { refusalOf } from '@/http/messages'
import { store } from '@/phone/storage'
import { useUserStore } from '@/store/user'
import { findOutcome, sendProgress } from './delivery'
import { addErrand, storeProgress, workIdOf } from './journal'
import { persistErrand, sendPending } from './outcomes'

vi.mock('@/api/errand')

/*
 * Random sequences of steps, called stories: on a bad network, the children of two parents work on a level, and the parents sometimes
 * buy something. In the end, the server must have executed or refused each errand (a purchase or finished work) once, for the right
 * parent, and have the latest progress.
 */

const DEEDS = ['works', 'finishes', 'pays', 'comes back', 'signs in as 1', 'signs in as 2', 'signs out'] as const
/**
 * What happens to the next request. `lost`: it never arrives. `late`: it arrives late. `busy`: the server refuses it. `slow`: the reply
 * arrives late. `unanswered`: the reply is lost.
 */
const FAULTS = ['lost', 'unanswered', 'busy', 'slow', 'late'] as const
type Step = (typeof DEEDS)[number] | (typeof FAULTS)[number]

const LEVEL = workIdOf({ url: '/save' }, 7)
const settled = () => new Promise((resolve) => setTimeout(resolve))
/** Delays a request or its reply until the next steps of the story have happened. */
async function pause() {
  for (let steps = 0; steps < 3; steps++) await settled()
}

/** A server that acts once for each idempotency key, and repeats its first answer or refusal. */
function newServer() {
  const faults: string[] = []
  /** By idempotency key, whether the server has executed or refused the request. */
  const outcomes = new Map<string, 'done' | 'refused'>()
  /** By parent, the progress that the server has. */
  const states: Record<number, unknown> = {}
  /** By number of the errand, what the server has done, such as ["done for 1"]. A second text means that it was executed twice. */
  const executed: Record<string, string[]> = {}

  function act(parent: number, url: string, { number, payPassword }: { number: string; payPassword?: string }, isBusy: boolean) {
    const outcome = isBusy || (url === '/pay' && !payPassword) ? 'refused' : 'done'
    if (url !== '/save') (executed[number] ??= []).push(`${outcome} for ${parent}`)
    if (outcome === 'done') states[parent] = { '/save': number, '/finish': undefined, '/pay': states[parent] }[url]
    return outcome
  }

  async function answer(parent: number, { url, data }: ErrandRequest, key = '') {
    const fault = faults.shift()
    if (fault === 'lost') throw { errMsg: 'request:fail' }
    if (fault === 'late') await pause()
    const outcome = outcomes.get(key) ?? act(parent, url, data as { number: string }, fault === 'busy')
    if (key) outcomes.set(key, outcome)
    if (fault === 'slow') await pause()
    if (fault === 'unanswered') throw { errMsg: 'request:fail' }
    if (outcome === 'refused') throw refusalOf({})
  }
  return { faults, states, executed, answer }
}

async function play(story: Step[]) {
  localStorage.clear()
  const { faults, states, executed, answer } = newServer()
  /** By number of the errand, the parent who has sent it. */
  const senders: Record<string, number> = {}
  /** By parent id, how far the child has come in the level. Removed when they have finished it. */
  const latest: Record<number, unknown> = {}
  let parent = 0
  let count = 0
  const signIn = (next: number) => store('user', (parent = next) ? { id: next } : undefined)
  vi.mocked(sendErrand).mockImplementation((request, key) => answer(parent, request, key) as Promise<never>)

  async function take(step: Step) {
    const number = String(++count)
    if (step === 'works') {
      storeProgress(LEVEL, { number })
      latest[parent] = number
      return sendProgress(LEVEL)
    }
    if (step === 'comes back') return sendPending()
    senders[number] = parent
    if (step === 'pays') {
      const purchase = persistErrand({ name: '支付', request: { url: '/pay', data: { number } }, kind: 'purchase' })
      return findOutcome(purchase, () => sendErrand({ url: '/pay', data: { number, payPassword: 'digest' } }, purchase.key))
    }
    delete latest[parent]
    return findOutcome(addErrand({ name: '提交', request: { url: '/finish', data: { number } }, kind: 'work', workId: LEVEL }))
  }

  async function follow(steps: Step[]) {
    for (const step of steps) {
      if (step.startsWith('signs')) signIn(Number(step.at(-1)) || 0)
      else if (FAULTS.includes(step as 'lost')) faults.push(step)
      else if (parent) void take(step).catch(() => {})
      await settled()
    }
  }
  await follow(['signs in as 1', ...story])
  await pause()
  faults.length = 0
  await follow(['signs in as 1', 'comes back', 'comes back', 'signs in as 2', 'comes back', 'comes back'])
  return { senders, executed, latest, states }
}

test('each errand is executed once, for the parent who sent it, despite faults of the network and changes of the login', async () => {
  setActivePinia(createPinia())
  idempotency.isSupported = true
  vi.spyOn(useUserStore(), 'refreshUserInfo').mockResolvedValue()
  const steps = array(constantFrom<Step[]>(...DEEDS, ...FAULTS, 'works', 'works', 'finishes', 'pays'), { maxLength: 30 })
  const holds = asyncProperty(steps, async (story) => {
    const { senders, executed, latest, states } = await play(story)
    expect(Object.keys(executed)).toEqual(Object.keys(senders))
    for (const [number, parent] of Object.entries(senders))
      expect([[`done for ${parent}`], [`refused for ${parent}`]]).toContainEqual(executed[number])
    expect(states).toMatchObject(latest)
  })
  await assert(holds, { numRuns: 300 })
}, 120000)
