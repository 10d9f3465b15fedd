import { computed, proxyRefs, shallowRef } from 'vue'
import type { Errand } from '@/api/errand'
import { fieldsOf } from '@/http/fields'
import { IN_BACKGROUND } from '@/http/http'
import { toLoginPage } from '@/http/login'
import { isRefusal } from '@/http/messages'
import { session } from '@/http/session'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useUserStore } from '@/store/user'
import { findOutcome, mustPause } from './delivery'
import type { Question } from './doneToday'
import { addErrand, entryFieldsOf, isFromCurrentParent, pendingErrands, recordRefusal, updateEntry } from './journal'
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

/** `HandInCard` appears if the server has not answered after this time. */
const CARD_DELAY = 1000

interface HandInOptions<Body, Answer> {
  /** Returns the address of the page with the result, which replaces this page. Without it, this page shows the result. */
  resultOf?: (answer: Answer, work: Body) => string
  /**
   * Asks the server whether it has the work although it has refused it: some servers accept work only once, and the reply to the first try was
   * lost. If it has, the result opens. `resultOf` may then use only the work.
   */
  isCounted?: (work: Body) => Promise<boolean>
  /** Called when the server has accepted the work, before the result opens: the page can show what the child has earned. */
  onAccepted?: (work: Body) => unknown
  /**
   * When the page is opened again, it hands in the work that it could not hand in before. `resultOf` and `onAccepted` may then use only
   * their arguments, as the page no longer knows the exercise.
   */
  resumes?: boolean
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
  { resultOf, isCounted, onAccepted, resumes, progress, workId = progress?.workId }: HandInOptions<Body, Answer>,
) {
  const page = usePage()
  /** `open`: the child is still working. `sending`: the work is being sent, `HandInCard` isn't shown yet. `accepted`: the server has it. */
  const step = shallowRef<'open' | 'sending' | 'accepted' | HandInNote>('open')
  const ownerId = useWorkOwner()
  let workEntry = resumes ? pendingErrands(errand.url).find(({ resumesAt }) => resumesAt === page.fullPath) : undefined
  /** The last entry that the server has refused. Its work is handed in again with a new entry. */
  let refusedEntry: typeof workEntry
  let work = workEntry?.request.data as Body | undefined
  let taskCode: string | undefined
  /**
   * Asks the server the `question` that was passed to `finish`, and composes the work again with the answer. Called once, before the work is
   * first sent.
   */
  let composeWithAnswer: (() => Promise<Body>) | undefined
  let resultUrl = ''
  /** Whether the last try has failed with an answer such as HTTP 500, and not for want of a connection. */
  let isServerError = false
  const savedProgress = progress && useProgress(progress, () => !!workEntry && step.value !== 'accepted')

  function addEntry(body: Body) {
    // When refused work is handed in again, its own progress is passed on, such as its seconds of reading. Otherwise `addErrand` would take
    // all the stored seconds, including those of other attempts.
    const { state, isSum } = refusedEntry ?? {}
    const keepsProgress = progress?.outlastsWork
    const fields = { name, task: taskCode, parentId: ownerId(), resumesAt: page.fullPath, workId, state, isSum, keepsProgress }
    return addErrand({ ...entryFieldsOf(errand, body), ...fields })
  }

  /**
   * Sends the work. Returns whether the page can show the result: see `recordSuccessWhenVisible`. Throws if the server has refused or
   * not answered. `isAutomatic`: the child has not asked for it, so there is no toast.
   */
  async function send(isAutomatic: boolean) {
    const entry = (workEntry ??= addEntry(work!))
    setSendingPage(entry, page)
    if (session.token()) await useUserStore().ensureUserInfo()
    // The entry was written before the profile had loaded. Without the parent's id, it would not be found again.
    if (!entry.parentId) updateEntry(entry, { parentId: (entry.parentId = ownerId()) })
    if (composeWithAnswer) {
      work = await composeWithAnswer()
      composeWithAnswer = undefined
      updateEntry(entry, { request: entryFieldsOf(errand, work).request })
    }
    const options = isAutomatic ? IN_BACKGROUND : { unansweredText: '' }
    const answer = (await findOutcome(entry, () => errand(work!, entry.key, options))) as Answer
    resultUrl = resultOf?.(answer, work!) ?? ''
    return recordSuccessWhenVisible(entry, page)
  }

  async function handIn(isAutomatic = false) {
    const cardTimer = page.after(CARD_DELAY, () => (step.value = 'waiting'))
    try {
      if (!(await send(isAutomatic))) return void (step.value = 'unsent')
    } catch (failure) {
      return handleFailure(failure)
    } finally {
      clearTimeout(cardTimer)
    }
    // If the card is already on the screen (`waiting`), and a result page follows, the card stays until that page opens.
    if (!resultUrl || step.value !== 'waiting') step.value = 'accepted'
    await onAccepted?.(work!)
    if (resultUrl) await showResult()
  }

  async function handleFailure(failure: unknown) {
    if (isRefusal(failure)) {
      // The entry stays until the parent looks at the page. If the page is closed before, a message tells them of the refusal. If the
      // app is closed before, it sends the work again at its next start, and the server refuses it again.
      await whenVisible(page)
      if (!page.alive) return resolveErrands()
    }
    step.value = isRefusal(failure) ? 'refused' : 'unsent'
    isServerError = 'statusCode' in fieldsOf(failure)
    if (step.value === 'refused' && workEntry) {
      recordRefusal(workEntry)
      refusedEntry = workEntry
      workEntry = undefined
      void openCountedResult()
    }
    // The toast is for a parent who has opened another page. On this page, the card says the same.
    else if (!page.onTop.value && workEntry && isFromCurrentParent(workEntry)) toast(unansweredTextOf(name))
  }

  async function openCountedResult() {
    const isFound = await isCounted?.(work!).catch(() => false)
    if (isFound && page.alive) void page.replace(resultOf!(undefined as Answer, work!))
  }

  async function showResult() {
    if (!(await page.replace(resultUrl))) step.value = 'unseen'
  }

  /** Sends the work again, or opens the result, whichever has failed. */
  async function retry(isAutomatic = false) {
    if (step.value === 'unseen') return showResult()
    if (step.value !== 'unsent' && step.value !== 'refused') return
    step.value = 'waiting'
    await handIn(isAutomatic)
  }

  /** Called by the card's button. Opens the login page if the login has expired, or else retries. */
  const again = () => (ownerId() && !session.token() ? toLoginPage() : retry())

  /**
   * Hands in the work that `compose` returns. `task` is the code of the reward task that the work completes.
   *
   * `question` asks the server for something that the work depends on, such as whether its coins were already earned today. `compose`
   * is first called with the fallback, so that the work can be stored at once, and then with the server's answer.
   */
  async function finish<Known>(compose: (answer: Known) => Body, { task, question }: { task?: string; question?: Question<Known> } = {}) {
    savedProgress?.keep()
    taskCode = task
    work = compose(question?.fallback as Known)
    if (question) composeWithAnswer = async () => compose(await question())
    step.value = 'sending'
    await handIn()
  }

  if (workEntry) {
    step.value = 'waiting'
    void handIn()
  }

  checkRegularly(() => step.value === 'unsent' && !(workEntry && mustPause(workEntry)) && retry(true))
  // After a server error, the page starts a new exercise when it is next opened. Otherwise, it would only show the unsent work for as long
  // as the error lasts. The work is still sent in the background.
  page.onUnload(() => isServerError && workEntry && updateEntry(workEntry, { resumesAt: '' }))

  return proxyRefs({
    finish,
    again,
    /** Whether the child has finished the work, and can't change it any more. */
    isFinished: computed(() => step.value !== 'open'),
    note: computed(() => (step.value === 'open' || step.value === 'sending' || step.value === 'accepted' ? undefined : step.value)),
  })
}
