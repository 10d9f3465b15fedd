import { computed, proxyRefs, shallowRef } from 'vue'
import type { Errand } from '@/api/errand'
import { isRefusal } from '@/http/messages'
import { usePage } from '@/phone/pages'
import { takeUp } from './outbox'
import { useErrand } from './useErrand'

/** `unseen`: it has counted, but its result did not open. */
export type HandInNote = 'waiting' | 'unsent' | 'refused' | 'unseen'

/** Nobody need hear of an answer that comes sooner, in milliseconds. */
const SOON = 1000

interface HandInOptions<Body, Answer> {
  /** The address of the result, which takes the place of this page. Without one the page shows it itself. */
  resultOf?: (answer: Answer, work: Body) => string
  /** Between the success and the result. */
  onStored?: () => unknown
  /** Opened again, the page goes on with what was left here unsent. `resultOf` and `onStored` then have nothing but that work. */
  resumes?: boolean
}

/**
 * Hands in finished work and leads on to its result: `finish(compose)`. The work is put together once, so that
 * whatever of it may have arrived stays as it is. While there is a `note`, `HandInCard` stands in the place of
 * the work and offers to go on.
 */
export function useHandIn<Body extends object, Answer>(
  errand: Errand<Body, Answer>,
  name: string,
  { resultOf, onStored, resumes }: HandInOptions<Body, Answer>,
) {
  const page = usePage()
  const { send } = useErrand(errand, name)
  const step = shallowRef<'open' | 'sending' | 'stored' | HandInNote>('open')
  let compose: () => Body | Promise<Body>
  let task: string | undefined
  let work: Body | undefined
  let result = ''

  async function handIn() {
    const slow = page.after(SOON, () => (step.value = 'waiting'))
    try {
      work ??= await compose()
      const answer = await send(work, task)
      result = resultOf?.(answer, work) ?? ''
    } catch (failure) {
      step.value = isRefusal(failure) ? 'refused' : 'unsent'
      return
    } finally {
      clearTimeout(slow)
    }
    // The card stays until the result takes its place.
    if (!result || step.value !== 'waiting') step.value = 'stored'
    if (!page.alive) return
    await onStored?.()
    if (result) await showResult()
  }

  async function showResult() {
    if (!(await page.replace(result))) step.value = 'unseen'
  }

  /** Does what is still to be done; nothing while it is under way. */
  async function again() {
    if (step.value === 'unseen') return showResult()
    if (step.value !== 'unsent' && step.value !== 'refused') return
    step.value = 'waiting'
    await handIn()
  }

  /** `completes` is the code of a reward task. */
  async function finish(composed: typeof compose, completes?: string) {
    compose = composed
    task = completes
    step.value = 'sending'
    await handIn()
  }

  work = resumes ? (takeUp(errand.url, page)?.data as Body | undefined) : undefined
  if (work) {
    step.value = 'waiting'
    void handIn()
  }

  const retry = () => void (step.value === 'unsent' && again())
  page.onShow(retry)
  addEventListener('online', retry)
  page.atEnd(() => removeEventListener('online', retry))

  return proxyRefs({
    finish,
    again,
    /** Nothing about the work changes any more. */
    isFinished: computed(() => step.value !== 'open'),
    note: computed(() => (step.value === 'open' || step.value === 'sending' || step.value === 'stored' ? undefined : step.value)),
  })
}
