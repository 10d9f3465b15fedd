import { computed, shallowReactive } from 'vue'
import {
  findBookShelf,
  getEditionBySubjectId,
  getExperienceByBookId,
  selectBookson,
  subjectList,
  type Edition,
  type ShelfEdition,
  type Subject,
} from '@/api/bookUnit'
import { selectAppPackageNew } from '@/api/config'
import { isRejection } from '@/http/messages'
import { TRIAL_BOOK_ID } from '@/shared/study/books'
import { filterSubjects, PRIMARY_SCHOOL, withoutBook, withTrialUnits, type ListedBook } from './books'

const SHELF_TAB: Subject = { subjectId: -1, subjectName: '我的书架' }
/** Listed among the editions, but opens the trial lesson. */
export const TRIAL_LESSON: Edition = { id: 0, editionId: 0, editionName: '极速体验' }

/** Loads the lists of the textbook page: the tabs (the shelf and the subjects), the editions of the open tab, the books of an edition. */
export function useTextbooks() {
  const lists = shallowReactive({
    subjects: [] as Subject[],
    shelf: [] as ShelfEdition[],
    activeTab: undefined as number | undefined,
    editions: [] as Edition[],
    selectedEdition: undefined as number | undefined,
    books: [] as ListedBook[],
    state: 'new' as 'new' | 'loading' | 'end' | 'empty' | 'failed',
  })
  const tabs = computed(() => (lists.shelf.length ? [SHELF_TAB, ...lists.subjects] : lists.subjects))
  const isShelfOpen = computed(() => lists.activeTab === SHELF_TAB.subjectId)

  let isVideoEnabled = false
  /** Counts the loads, to ignore the answer to an earlier one. */
  let loadCount = 0

  /** Asks the server whether the video features are on. If that fails, the last answer stays. */
  async function readConfiguration() {
    const configuration = await selectAppPackageNew().catch(() => undefined)
    if (configuration) isVideoEnabled = !!configuration.classroomVideoSwitch
  }

  /** Repeats the last load. */
  let retry = () => load()

  /**
   * Runs `work`, which fills the lists, and sets their state. `work` must check `isOutdated` after each request: the child may have
   * chosen another tab or edition. `repeat` is what `retry` then calls.
   */
  async function loadLists(work: (isOutdated: () => boolean) => Promise<void>, repeat = () => loadLists(work)) {
    const loadId = ++loadCount
    retry = repeat
    lists.books = []
    lists.state = 'loading'
    try {
      await work(() => loadId !== loadCount)
      if (loadId === loadCount) lists.state = lists.books.length ? 'end' : 'empty'
    } catch (error) {
      if (loadId !== loadCount) return
      console.error('获取教材列表失败', error)
      lists.state = 'failed'
    }
  }

  async function loadTabs() {
    const shelf = await findBookShelf().catch((failure: unknown) => {
      // If the server refuses the shelf, the child can still choose a book of a subject.
      if (isRejection(failure)) return lists.shelf
      throw failure
    })
    const subjects = await subjectList()
    lists.subjects = filterSubjects(subjects ?? [], isVideoEnabled)
    lists.shelf = shelf ?? []
  }

  async function fetchBooks(edition: Edition) {
    const books = (await selectBookson({ gradeId: lists.activeTab, editionId: edition.editionId, editionName: '' })) ?? []
    if (!books.some(({ bookId }) => bookId === TRIAL_BOOK_ID)) return books
    return withTrialUnits(books, (await getExperienceByBookId({ bookId: TRIAL_BOOK_ID })) ?? [])
  }

  async function showBooks(edition: Edition, isOutdated: () => boolean) {
    lists.selectedEdition = edition.editionId
    const books = await fetchBooks(edition)
    if (!isOutdated()) lists.books = books
  }

  function selectEdition(edition: Edition) {
    return loadLists(async (isOutdated) => {
      if (!isShelfOpen.value) return showBooks(edition, isOutdated)
      lists.selectedEdition = edition.editionId
      lists.books = lists.shelf.find(({ editionId }) => editionId === edition.editionId)?.bookVOList ?? []
    })
  }

  function chooseTab(subjectId: number) {
    lists.activeTab = subjectId
    lists.editions = isShelfOpen.value ? lists.shelf : []
    lists.selectedEdition = undefined
    if (isShelfOpen.value) return selectEdition(lists.shelf[0]!)
    return loadLists(async (isOutdated) => {
      const editions = (await getEditionBySubjectId({ subjectId })) ?? []
      if (isOutdated()) return
      lists.editions = subjectId === PRIMARY_SCHOOL ? [...editions, TRIAL_LESSON] : editions
      if (editions[0]) await showBooks(editions[0], isOutdated)
    })
  }

  async function openFirstSubject() {
    if (lists.subjects[0]) await chooseTab(lists.subjects[0].subjectId)
  }

  /** Loads the tabs and opens the first subject. */
  async function load(): Promise<void> {
    const tabBefore = lists.activeTab
    await loadLists(loadTabs, load)
    // If the child has opened a tab meanwhile, it stays open.
    if (lists.state !== 'failed' && lists.activeTab === tabBefore) await openFirstSubject()
  }

  /** Loads the shelf again after a book was removed, and selects its first edition. */
  async function refreshShelf(removed: ListedBook) {
    lists.shelf = withoutBook(lists.shelf, removed)
    await loadTabs().catch(() => {})
    if (!isShelfOpen.value) return
    if (!lists.shelf.length) return openFirstSubject()
    lists.editions = lists.shelf
    await selectEdition(lists.shelf[0]!)
  }

  return { lists, tabs, isShelfOpen, readConfiguration, load, retry: () => retry(), chooseTab, selectEdition, refreshShelf }
}
