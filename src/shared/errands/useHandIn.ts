import { computed, proxyRefs, shallowRef } from 'vue'
import type { Errand } from '@/api/errand'
import { fieldsOf } from '@/http/fields'
import { toLoginPage } from '@/http/login'
import { isRefusal } from '@/http/messages'
import { session } from '@/http/session'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useUserStore } from '@/store/user'
import { findOutcome } from './delivery'
import type { Question } from './doneToday'
import { addErrand, entryFieldsOf, isOwn, pendingErrands, recordRefusal, updateEntry } from './journal'
import { unansweredTextOf } from './news'
import { checkRegularly } from './onResolved'
import { closeWhenVisible, resolveErrands, setSendingPage, whenVisible } from './outcomes'
import { useProgress, useWorkOwner, type ProgressOptions } from './progress'

/**
 * What `HandInCard` says: `waiting` for the server, `unsent` after a failure without an answer, `refused` by the server, or
 * `unseen`: the work was handed in, but the page with its result did not open.
 */
export type HandInNote = 'waiting' | 'unsent' | 'refused' | 'unseen'

/** The card appears only if the answer takes longer. */
const CARD_DELAY = 1000

interface HandInOptions<Body, Answer> {
  /** Returns the address of the page with the result, which replaces this page. Without it, this page shows the result. */
  resultOf?: (answer: Answer, work: Body) => string
  /** Called after the work was handed in, before the result opens: the page can show what the child has earned. */
  onStored?: (work: Body) => unknown
  /**
   * When the page is opened again, it goes on with work that it could not hand in. `resultOf` and `onStored` must then need
   * nothing but their arguments.
   */
  resumes?: boolean
  /** Saves the progress when the page is left before the work is finished. */
  progress?: ProgressOptions
  /** For a page that saves the progress itself: the id under which it does so. */
  workId?: string
}

/**
 * Hands in finished work and opens its result: `const test = useHandIn(submitTest, '测试提交', options)`,
 * `test.finish(() => answers)`. The work is stored on the phone first, and sent until the server has accepted or refused it.
 * While there is a `note`, the page shows `HandInCard` in place of the work; its button calls `again`.
 */
export function useHandIn<Body extends object, Answer>(
  errand: Errand<Body, Answer, 'work'>,
  name: string,
  { resultOf, onStored, resumes, progress, workId = progress?.workId }: HandInOptions<Body, Answer>,
) {
  const page = usePage()
  const step = shallowRef<'open' | 'sending' | 'stored' | HandInNote>('open')
  const ownerId = useWorkOwner()
  let workEntry = resumes ? pendingErrands(errand.url).find(({ resumesAt }) => resumesAt === page.fullPath) : undefined
  /** The entry that the server has refused last. */
  let refused: typeof workEntry
  let work = workEntry?.request.data as Body | undefined
  let task: string | undefined
  /** Asks the server, and returns the work with its answer. Called once, before the work is sent. */
  let complete: (() => Promise<Body>) | undefined
  let result = ''
  /** The last failure was an answer such as HTTP 500, and not a missing connection. */
  let isServerError = false
  const savedProgress = progress && useProgress(progress, () => !!workEntry && step.value !== 'stored')

  function addEntry(body: Body) {
    // After a refusal, the stored progress may also include that of other rounds. This entry takes its own part.
    const { state, isSum } = refused ?? {}
    return addErrand({ ...entryFieldsOf(errand, body), name, task, parentId: ownerId(), resumesAt: page.fullPath, workId, state, isSum })
  }

  /** Returns whether the page can show the result: see `closeWhenVisible`. Throws if the server has refused or not answered. */
  async function send() {
    const entry = (workEntry ??= addEntry(work!))
    setSendingPage(entry, page)
    if (session.token()) await useUserStore().ensureUserInfo()
    // The profile has loaded only now. Without the parent's id, the entry would not be found again.
    if (!entry.parentId) updateEntry(entry, { parentId: (entry.parentId = ownerId()) })
    if (complete) {
      work = await complete()
      complete = undefined
      updateEntry(entry, { request: entryFieldsOf(errand, work).request })
    }
    const answer = (await findOutcome(entry, () => errand(work!, entry.key, { unansweredText: '' }))) as Answer
    result = resultOf?.(answer, work!) ?? ''
    return closeWhenVisible(entry, page)
  }

  async function handIn() {
    const cardTimer = page.after(CARD_DELAY, () => (step.value = 'waiting'))
    try {
      if (!(await send())) return void (step.value = 'unsent')
    } catch (failure) {
      return handleFailure(failure)
    } finally {
      clearTimeout(cardTimer)
    }
    // While `waiting`, the card is on the screen. If a result page follows, the card stays until that page opens.
    if (!result || step.value !== 'waiting') step.value = 'stored'
    await onStored?.(work!)
    if (result) await showResult()
  }

  async function handleFailure(failure: unknown) {
    if (isRefusal(failure)) {
      // Until the parent looks at the page, the entry stays. If the app is closed before, the work is sent again, and refused again.
      await whenVisible(page)
      if (!page.alive) return resolveErrands()
    }
    step.value = isRefusal(failure) ? 'refused' : 'unsent'
    isServerError = 'statusCode' in fieldsOf(failure)
    if (step.value === 'refused' && workEntry) {
      recordRefusal(workEntry)
      refused = workEntry
      workEntry = undefined
    }
    // Only for a parent who has gone to another page. On this page, the card says it.
    else if (!page.onTop.value && workEntry && isOwn(workEntry)) toast(unansweredTextOf(name))
  }

  async function showResult() {
    if (!(await page.replace(result))) step.value = 'unseen'
  }

  /** Sends the work again, or opens the result, whichever has failed. */
  async function retry() {
    if (step.value === 'unseen') return showResult()
    if (step.value !== 'unsent' && step.value !== 'refused') return
    step.value = 'waiting'
    await handIn()
  }

  /** For the card's button: a parent whose login has expired must sign in first. */
  const again = () => (ownerId() && !session.token() ? toLoginPage() : retry())

  /**
   * Hands in the work that `compose` returns. `completes` is the code of the reward task that the work completes. If the work depends on
   * what the server knows, `asks` for it: `compose` is called at once with the fallback, so that the work can be stored, and
   * again with the answer.
   */
  async function finish<Known>(compose: (known: Known) => Body, { completes, asks }: { completes?: string; asks?: Question<Known> } = {}) {
    savedProgress?.keep()
    task = completes
    work = compose(asks?.fallback as Known)
    if (asks) complete = async () => compose(await asks())
    step.value = 'sending'
    await handIn()
  }

  if (workEntry) {
    step.value = 'waiting'
    void handIn()
  }

  checkRegularly(() => step.value === 'unsent' && retry())
  // After a server error, the next visit starts afresh: the child must not be stuck with work that the server can't take. The unsent
  // work is still sent later.
  page.onUnload(() => isServerError && workEntry && updateEntry(workEntry, { resumesAt: '' }))

  return proxyRefs({
    finish,
    again,
    /** The child can't change the work any more. */
    isFinished: computed(() => step.value !== 'open'),
    note: computed(() => (step.value === 'open' || step.value === 'sending' || step.value === 'stored' ? undefined : step.value)),
  })
}
