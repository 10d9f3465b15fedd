import { computed, proxyRefs, shallowRef } from 'vue'
import type { Errand } from '@/api/errand'
import { fieldsOf } from '@/http/fields'
import { IN_BACKGROUND, type HttpOptions } from '@/http/http'
import { toLoginPage } from '@/http/login'
import { getHttpRejectMessage, isRefusal } from '@/http/messages'
import { session } from '@/http/session'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useUserStore } from '@/store/user'
import { findOutcome, mustPause } from './delivery'
import type { Question } from './doneToday'
import { addErrand, entryFieldsOf, isFromCurrentParent, pendingErrands, recordRefusal, updateEntry, type ErrandEntry } from './journal'
import { unansweredTextOf } from './news'
import { checkRegularly } from './onResolved'
import { recordSuccessWhenVisible, resolveErrands, setSendingPage, whenVisible } from './outcomes'
import { useProgress, useWorkOwner, type ProgressOptions } from './progress'

/**
 * What `HandInCard` says about finished work:
 *
 * - `waiting`: it is being sent, which takes a while;
 * - `unsent`: the server has not answered;
 * - `refused`: the server has refused it;
 * - `unseen`: the server has accepted it, but the page with its result did not open.
 */
export type HandInNote = 'waiting' | 'unsent' | 'refused' | 'unseen'

/** Work that the child has finished. It is changed in place: the page only shows the `step`. */
interface FinishedWork<Body> {
  body: Body
  /** The work's entry in the journal. Refused work gets a new entry when it is handed in again. */
  entry: ErrandEntry
  /** Composes the body again with what the `ask` of `finish` returns. Removed when it has done so. */
  composeWithAnswer?: () => Promise<Body>
  /** Whether the last try has failed with an answer such as HTTP 500, and not for want of a connection. */
  hasFailedOnServer?: boolean
  /** Whether the page was opened again since the child has finished: it no longer knows the exercise. */
  isResumed?: boolean
}

type State<Body> =
  /** The child is still working. */
  | { step: 'open' }
  /** The work is being sent. `HandInCard` isn't shown yet. */
  | { step: 'sending'; work: FinishedWork<Body> }
  | { step: 'waiting' | 'unsent' | 'refused'; work: FinishedWork<Body> }
  /** The server has accepted the work, but the parent was signed out. When they are back, the result opens. Until then, the card says `unsent`. */
  | { step: 'signedOut'; work: FinishedWork<Body> }
  | { step: 'unseen'; resultUrl: string }
  /** The server has accepted the work. */
  | { step: 'accepted' }

/** What `HandInCard` says in each step. In the others, it isn't shown. */
const NOTES: Partial<Record<State<unknown>['step'], HandInNote>> = {
  waiting: 'waiting',
  unsent: 'unsent',
  signedOut: 'unsent',
  refused: 'refused',
  unseen: 'unseen',
}

/** `HandInCard` appears if the server has not answered after this time. */
const CARD_DELAY = 1000

interface HandInOptions<Body, Answer> {
  /** Returns the address of the page with the result, which replaces this page. Without it, this page shows the result. */
  resultOf?: (answer: Answer, work: Body) => string
  /**
   * Asks the server whether it has the work although it has refused it: some servers accept work only once, and the reply to the first try was
   * lost. If it has, the work counts as accepted. `resultOf` may then use only the work.
   */
  isCounted?: (work: Body) => Promise<boolean>
  /** Called when the server has accepted the work, before the result opens: the page can show what the child has earned. */
  onAccepted?: (work: Body) => unknown
  /**
   * When the page is opened again, it hands in the work that it could not hand in before. `resultOf` and `onAccepted` may then use only
   * their arguments, as the page no longer knows the exercise.
   */
  resumes?: boolean
  /**
   * If the server refuses the work, the child returns to the exercise, and can change the answers and hand them in again. Without this
   * option, `HandInCard` offers to send the same work again.
   */
  reopens?: boolean
  /** Saves the progress when the page is left before the work is finished. */
  progress?: ProgressOptions
  /** The id of the work, if the page saves its progress without the option `progress`. */
  workId?: string
}

/**
 * Hands in finished work and opens its result: `const test = useHandIn(submitTest, '测试提交', options)`,
 * `test.finish(() => answers)`. The work is first stored on the phone, and then sent until the server has accepted or refused it.
 * While there is a `note`, the page must show `HandInCard` in place of the work. The card's button calls `again`.
 */
export function useHandIn<Body extends object, Answer>(
  errand: Errand<Body, Answer, 'work'>,
  name: string,
  { resultOf, isCounted, onAccepted, resumes, reopens, progress, workId = progress?.workId }: HandInOptions<Body, Answer>,
) {
  const page = usePage()
  const ownerId = useWorkOwner()
  const state = shallowRef<State<Body>>({ step: 'open' })
  /** Whether the finished work contains all progress, so that nothing else has to be saved. When it is accepted, the child may go on. */
  const containsProgress = () => !['open', 'refused', 'accepted'].includes(state.value.step)
  const savedProgress = progress && useProgress(progress, containsProgress)

  function addEntry(body: Body, fields: Pick<ErrandEntry, 'task' | 'state' | 'isSum'>) {
    const resumesAt = page.fullPath
    const keepsProgress = progress?.outlastsWork
    return addErrand({ ...entryFieldsOf(errand, body), ...fields, name, parentId: ownerId(), resumesAt, workId, keepsProgress })
  }

  /** Sends the request. Resolves with undefined if the server refuses the work because it already has it. */
  async function submit({ body, entry }: FinishedWork<Body>, options: Partial<HttpOptions>) {
    try {
      return await errand(body, entry.key, options)
    } catch (failure) {
      if (isRefusal(failure) && (await isCounted?.(body).catch(() => false))) return undefined
      throw failure
    }
  }

  /** `isAutomatic`: the child has not asked for it, so there is no toast. */
  async function send(work: FinishedWork<Body>, isAutomatic: boolean) {
    const { entry, composeWithAnswer } = work
    setSendingPage(entry, page)
    if (session.token()) await useUserStore().ensureUserInfo()
    // The entry was written before the profile had loaded. Without the parent's id, it would not be found again.
    if (!entry.parentId) updateEntry(entry, { parentId: (entry.parentId = ownerId()) })
    if (composeWithAnswer) {
      work.body = await composeWithAnswer()
      work.composeWithAnswer = undefined
      updateEntry(entry, { request: entryFieldsOf(errand, work.body).request })
    }
    if (isAutomatic && (await mustPause(entry))) throw new Error('the next try is not due yet')
    const options = isAutomatic ? IN_BACKGROUND : { unansweredText: '' }
    return (await findOutcome(entry, () => submit(work, options))) as Answer
  }

  /** `step` is "sending" for the first try: the card appears only if it takes long. */
  async function handIn(work: FinishedWork<Body>, step: 'sending' | 'waiting', isAutomatic = false) {
    state.value = { step, work }
    const cardTimer = page.after(CARD_DELAY, () => (state.value = { step: 'waiting', work }))
    let resultUrl = ''
    try {
      const answer = await send(work, isAutomatic)
      resultUrl = resultOf?.(answer, work.body) ?? ''
      const canShow = await recordSuccessWhenVisible(work.entry, page)
      if (!canShow) return void (state.value = { step: 'signedOut', work })
    } catch (failure) {
      return handleFailure(work, failure)
    } finally {
      clearTimeout(cardTimer)
    }
    // If the card is already on the screen (`waiting`), and a result page follows, the card stays until that page opens.
    if (!resultUrl || state.value.step !== 'waiting') state.value = { step: 'accepted' }
    await onAccepted?.(work.body)
    if (resultUrl) await showResult(resultUrl)
  }

  async function handleFailure(work: FinishedWork<Body>, failure: unknown) {
    if (isRefusal(failure)) return handleRefusal(work, failure)
    work.hasFailedOnServer = 'statusCode' in fieldsOf(failure)
    state.value = { step: 'unsent', work }
    // For a parent who has opened another page. On this page, the card says the same.
    if (!page.onTop.value && isFromCurrentParent(work.entry)) toast(unansweredTextOf(name))
  }

  async function handleRefusal(work: FinishedWork<Body>, failure: unknown) {
    // The entry stays until the parent looks at the page. If the page is closed before, a message tells them of the refusal. If the
    // app is closed before, it sends the work again at its next start, and the server refuses it again.
    await whenVisible(page)
    if (!page.alive) return resolveErrands()
    recordRefusal(work.entry)
    state.value = reopens && !work.isResumed ? { step: 'open' } : { step: 'refused', work }
    toast(getHttpRejectMessage(failure, `${name}没有成功`))
  }

  async function showResult(resultUrl: string) {
    if (!(await page.replace(resultUrl))) state.value = { step: 'unseen', resultUrl }
  }

  /** Sends the work again, or opens the result, whichever has failed. */
  async function retry(isAutomatic = false) {
    const { value } = state
    if (value.step === 'unseen') return showResult(value.resultUrl)
    if (value.step === 'unsent' || value.step === 'signedOut') return handIn(value.work, 'waiting', isAutomatic)
    if (value.step !== 'refused') return
    const { work } = value
    const { task, state: ownProgress, isSum } = work.entry
    // The work's own progress is passed on, such as its seconds of reading. Otherwise `addErrand` would take all the stored seconds,
    // including those of other attempts.
    await handIn({ ...work, entry: addEntry(work.body, { task, state: ownProgress, isSum }) }, 'waiting')
  }

  /** Called by the card's button. Opens the login page if the login has expired, or else retries. */
  const again = () => (ownerId() && !session.token() ? toLoginPage() : retry())

  /**
   * Hands in the work that `compose` returns. Call it once, when the child has finished, and again after a refusal that `reopens` the
   * exercise. `task` is the code of the reward task that this work completes.
   *
   * The work may depend on something that only the server knows, such as whether the child has already earned its coins today. Pass the
   * function that asks the server as `ask`. Then `compose` is called twice: at once with its `fallback`, so that the work can be stored, and
   * again with the server's answer before the work is sent.
   */
  async function finish<Known>(compose: (answer: Known) => Body, { task, ask }: { task?: string; ask?: Question<Known> } = {}) {
    savedProgress?.keep()
    const body = compose(ask?.fallback as Known)
    const composeWithAnswer = ask && (async () => compose(await ask()))
    await handIn({ body, entry: addEntry(body, { task }), composeWithAnswer }, 'sending')
  }

  const unsentEntry = resumes && pendingErrands(errand.url).find(({ resumesAt }) => resumesAt === page.fullPath)
  if (unsentEntry) void handIn({ body: unsentEntry.request.data as Body, entry: unsentEntry, isResumed: true }, 'waiting', true)

  checkRegularly(async () => {
    const { value } = state
    const isWaiting = value.step === 'unsent' || value.step === 'signedOut'
    if (isWaiting && !(await mustPause(value.work.entry)) && state.value === value) await retry(true)
  })
  // After a server error, the page starts a new exercise when it is next opened. Otherwise, it would only show the unsent work for as long
  // as the error lasts. The work is still sent in the background.
  page.onUnload(() => {
    const work = 'work' in state.value ? state.value.work : undefined
    if (work?.hasFailedOnServer) updateEntry(work.entry, { resumesAt: '' })
  })

  return proxyRefs({
    finish,
    again,
    /** Whether the child has finished the work, and can't change it any more. */
    isFinished: computed(() => state.value.step !== 'open'),
    note: computed(() => NOTES[state.value.step]),
  })
}
