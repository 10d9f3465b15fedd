import { computed, proxyRefs, shallowRef } from 'vue'
import type { Errand } from '@/api/errand'
import { fieldsOf } from '@/http/fields'
import { toLoginPage } from '@/http/login'
import { isRefusal } from '@/http/messages'
import { session } from '@/http/session'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useUserStore } from '@/store/user'
import { deliver } from './delivery'
import type { Question } from './doneToday'
import { useHalfDone, useWorker, type HalfDone } from './halfDone'
import { change, describe, isOwn, open, openErrands, refuse } from './journal'
import { onBack } from './onSettled'
import { openText } from './news'
import { answerFor, conclude, seen, settleErrands } from './outcomes'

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
  /** Where the page saves that by itself. */
  matter?: string
}

/**
 * Hands in finished work and leads on to its result: `finish(work)`. It is kept on the phone before anything is asked
 * or sent. While there is a `note`, `HandInCard` stands in the place of the work and offers to go on.
 */
export function useHandIn<Body extends object, Answer>(
  errand: Errand<Body, Answer>,
  name: string,
  { resultOf, onStored, resumes, halfDone, matter = halfDone?.place }: HandInOptions<Body, Answer>,
) {
  const page = usePage()
  const step = shallowRef<'open' | 'sending' | 'stored' | HandInNote>('open')
  const worker = useWorker()
  let sent = resumes ? openErrands(errand.url).find(({ from }) => from === page.fullPath) : undefined
  /** The last try: its state is given back, perhaps together with that of other rounds. */
  let refused: typeof sent
  let work = sent?.request.data as Body | undefined
  let task: string | undefined
  /** Completes the work before it leaves. */
  let complete: (() => Promise<Body>) | undefined
  let result = ''
  /** It answers, but can't take the work in. */
  let isServersFault = false
  const half = halfDone && useHalfDone(halfDone, () => !!sent && step.value !== 'stored')

  function write(body: Body) {
    const { state, adds } = refused ?? {}
    return open({ ...describe(errand, body), kind: 'work', name, task, parent: worker(), from: page.fullPath, matter, state, adds })
  }

  async function send() {
    const mine = (sent ??= write(work!))
    answerFor(mine, page)
    if (session.token()) await useUserStore().ensureUserInfo()
    // Written before anybody knew who is signed in, it would not be found again.
    if (!mine.parent) change(mine, { parent: (mine.parent = worker()) })
    if (complete) {
      work = await complete()
      complete = undefined
      change(mine, { request: describe(errand, work).request })
    }
    const answer = (await deliver(mine, () => errand(work!, mine.key, { unanswered: '' }))) as Answer
    result = resultOf?.(answer, work!) ?? ''
    return conclude(mine, page)
  }

  async function handIn() {
    const slow = page.after(SOON, () => (step.value = 'waiting'))
    try {
      if (!(await send())) return void (step.value = 'unsent')
    } catch (failure) {
      return fail(failure)
    } finally {
      clearTimeout(slow)
    }
    // The card stays until the result takes its place.
    if (!result || step.value !== 'waiting') step.value = 'stored'
    await onStored?.(work!)
    if (result) await showResult()
  }

  async function fail(failure: unknown) {
    if (isRefusal(failure)) {
      // Should the app close before anybody has heard of it, the server says it again.
      await seen(page)
      if (!page.alive) return settleErrands()
    }
    step.value = isRefusal(failure) ? 'refused' : 'unsent'
    isServersFault = 'statusCode' in fieldsOf(failure)
    if (step.value === 'refused' && sent) {
      refuse(sent)
      refused = sent
      sent = undefined
    }
    // Whoever is here, or comes back from another app, reads it on the card.
    else if (!page.onTop.value && sent && isOwn(sent)) toast(openText(name))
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

  /** A tap on the card: whoever is signed out must sign in first. */
  const goOn = () => (worker() && !session.token() ? toLoginPage() : again())

  /**
   * `completes` is the code of a reward task. `asks` for what the server knows, if the work depends on it: `compose` is
   * called without delay for what is kept, and once more with the answer.
   */
  async function finish<Known>(compose: (known: Known) => Body, { completes, asks }: { completes?: string; asks?: Question<Known> } = {}) {
    half?.keep()
    task = completes
    // Should the app close before the answer comes, it goes like this.
    work = compose(asks?.otherwise as Known)
    if (asks) complete = async () => compose(await asks())
    step.value = 'sending'
    await handIn()
  }

  if (sent) {
    step.value = 'waiting'
    void handIn()
  }

  onBack(() => step.value === 'unsent' && again())
  // Whoever leaves the card then may do the same work anew.
  page.onUnload(() => isServersFault && sent && change(sent, { from: '' }))

  return proxyRefs({
    finish,
    again: goOn,
    /** Nothing about the work changes any more. */
    isFinished: computed(() => step.value !== 'open'),
    note: computed(() => (step.value === 'open' || step.value === 'sending' || step.value === 'stored' ? undefined : step.value)),
  })
}
