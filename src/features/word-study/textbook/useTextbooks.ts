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
import { TRIAL_BOOK } from '@/shared/study/books'
import { offeredSubjects, PRIMARY_SCHOOL, withoutBook, withTrialUnits, type ListedBook } from './books'

const SHELF_TAB: Subject = { subjectId: -1, subjectName: '我的书架' }
/** No edition, but the door to the trial lesson. */
export const TRIAL_LESSON: Edition = { id: 0, editionId: 0, editionName: '极速体验' }

/** What the textbook page lists: stages and the shelf as tabs, the editions of one tab, the books of one edition. */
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
  const onShelf = computed(() => lists.activeTab === SHELF_TAB.subjectId)

  let withVideo = false
  /** Each choice overtakes the answers of the one before. */
  let choice = 0

  /** Asks anew whether the video features are on. Without an answer all stays as it was. */
  async function readConfiguration() {
    const configuration = await selectAppPackageNew().catch(() => undefined)
    if (configuration) withVideo = !!configuration.classroomVideoSwitch
  }

  /** Asks again for what failed to load. */
  let retry = () => load()

  /** Fills the lists of the latest choice; an answer for an earlier one changes nothing. */
  async function fill(load: (overtaken: () => boolean) => Promise<void>, again = () => fill(load)) {
    const mine = ++choice
    retry = again
    lists.books = []
    lists.state = 'loading'
    try {
      await load(() => mine !== choice)
      if (mine === choice) lists.state = lists.books.length ? 'end' : 'empty'
    } catch (error) {
      if (mine !== choice) return
      console.error('获取教材列表失败', error)
      lists.state = 'failed'
    }
  }

  async function loadTabs() {
    const shelf = await findBookShelf()
    const subjects = await subjectList()
    lists.subjects = offeredSubjects(subjects ?? [], withVideo)
    lists.shelf = shelf ?? []
  }

  async function booksOf(edition: Edition) {
    const books = (await selectBookson({ gradeId: lists.activeTab, editionId: edition.editionId, editionName: '' })) ?? []
    if (!books.some(({ bookId }) => bookId === TRIAL_BOOK)) return books
    return withTrialUnits(books, (await getExperienceByBookId({ bookId: TRIAL_BOOK })) ?? [])
  }

  async function showBooks(edition: Edition, overtaken: () => boolean) {
    lists.selectedEdition = edition.editionId
    const books = await booksOf(edition)
    if (!overtaken()) lists.books = books
  }

  function selectEdition(edition: Edition) {
    return fill(async (overtaken) => {
      if (!onShelf.value) return showBooks(edition, overtaken)
      lists.selectedEdition = edition.editionId
      lists.books = lists.shelf.find(({ editionId }) => editionId === edition.editionId)?.bookVOList ?? []
    })
  }

  function chooseTab(subjectId: number) {
    lists.activeTab = subjectId
    lists.editions = onShelf.value ? lists.shelf : []
    lists.selectedEdition = undefined
    if (onShelf.value) return selectEdition(lists.shelf[0]!)
    return fill(async (overtaken) => {
      const editions = (await getEditionBySubjectId({ subjectId })) ?? []
      if (overtaken()) return
      lists.editions = subjectId === PRIMARY_SCHOOL ? [...editions, TRIAL_LESSON] : editions
      if (editions[0]) await showBooks(editions[0], overtaken)
    })
  }

  async function openFirstStage() {
    if (lists.subjects[0]) await chooseTab(lists.subjects[0].subjectId)
  }

  /** Loads everything and opens the first stage. */
  async function load(): Promise<void> {
    const tabBefore = lists.activeTab
    await fill(loadTabs, load)
    // A tab that was tapped meanwhile stays.
    if (lists.state !== 'failed' && lists.activeTab === tabBefore) await openFirstStage()
  }

  /** Loads the shelf again after a book was removed, and selects its first edition. */
  async function refreshShelf(removed: ListedBook) {
    await loadTabs().catch(() => (lists.shelf = withoutBook(lists.shelf, removed)))
    if (!onShelf.value) return
    if (!lists.shelf.length) return openFirstStage()
    lists.editions = lists.shelf
    await selectEdition(lists.shelf[0]!)
  }

  return { lists, tabs, onShelf, readConfiguration, load, retry: () => retry(), chooseTab, selectEdition, refreshShelf }
}
