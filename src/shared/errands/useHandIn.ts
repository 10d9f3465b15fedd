import { computed, proxyRefs, shallowRef } from 'vue'
import type { Errand } from '@/api/errand'
import { fieldsOf } from '@/http/fields'
import { isRefusal } from '@/http/messages'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { arrived, useHalfDone, type HalfDone } from './halfDone'
import { describe, follow, open, openErrands, openText, release, takeUp, tellSuccess, type OpenErrand } from './outbox'

/** `unseen`: it has counted, but its result did not open. */
export type HandInNote = 'waiting' | 'unsent' | 'refused' | 'unseen'

/** Nobody need hear of an answer that comes sooner, in milliseconds. */
const SOON = 1000

interface HandInOptions<Body, Answer> {
  /** The address of the result, which takes the place of this page. Without one the page shows it itself. */
  resultOf?: (answer: Answer, work: Body) => string
  /** Between the success and the result: the page can tell what the work has earned. */
  onStored?: (work: Body) => unknown
  /** Opened again, the page goes on with what was left here unsent. `resultOf` and `onStored` then have nothing but that work. */
  resumes?: boolean
  /** What is kept when the page is left earlier. It goes with the finished work. */
  halfDone?: HalfDone
}

/**
 * Hands in finished work and leads on to its result: `finish(compose)`. The work is put together once, so that
 * whatever of it may have arrived stays as it is. While there is a `note`, `HandInCard` stands in the place of
 * the work and offers to go on.
 */
export function useHandIn<Body extends object, Answer>(
  errand: Errand<Body, Answer>,
  name: string,
  { resultOf, onStored, resumes, halfDone }: HandInOptions<Body, Answer>,
) {
  const page = usePage()
  const step = shallowRef<'open' | 'sending' | 'stored' | HandInNote>('open')
  let compose: () => Body | Promise<Body>
  let task: string | undefined
  /** Kept by this page, too: should another one have found out that it has counted, the same key brings the same answer. */
  let sent: OpenErrand | undefined = resumes ? takeUp(errand.url, page) : undefined
  let work = sent?.request.data as Body | undefined
  let result = ''
  /** It answers, but can't take the work in. */
  let isServersFault = false
  const half = halfDone && useHalfDone(halfDone, () => openErrands().some(({ key }) => key === sent?.key))

  async function send() {
    work ??= await compose()
    const mine = (sent ??= open({ ...describe(errand.requestOf(work)), name, task, from: page.fullPath, halfDone: half?.take() }))
    const post = () => errand(work!, mine.key, { unanswered: '' })
    // A half-done state that arrived after it would begin the work again.
    const answer = await follow(mine, halfDone ? () => arrived(halfDone.place).then(post) : post, page)
    result = resultOf?.(answer, work) ?? ''
  }

  async function handIn() {
    const slow = page.after(SOON, () => (step.value = 'waiting'))
    try {
      await send()
    } catch (failure) {
      return fail(failure)
    } finally {
      clearTimeout(slow)
    }
    // The card stays until the result takes its place.
    if (!result || step.value !== 'waiting') step.value = 'stored'
    if (!page.onTop.value) tellSuccess(`${name}成功`)
    if (!page.alive) return
    await onStored?.(work!)
    if (result) await showResult()
  }

  function fail(failure: unknown) {
    step.value = isRefusal(failure) ? 'refused' : 'unsent'
    isServersFault = 'statusCode' in fieldsOf(failure)
    if (step.value === 'refused') sent = undefined
    // Whoever is here reads it on the card.
    else if (!page.onTop.value) toast(openText(name))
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

  if (sent) {
    step.value = 'waiting'
    void handIn()
  }

  const retry = () => void (step.value === 'unsent' && again())
  page.onShow(retry)
  // Whoever leaves the card then may do the same work anew.
  page.onUnload(() => isServersFault && sent && release(sent))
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
