import { reactive, shallowRef } from 'vue'
import { queryBookInfo, type CatalogueBook } from '@/api/goods'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import type { Named } from '@/shared/courses/trialLesson'
import { bookQueryOf, fieldsOfBook, NO_BOOK, objectionToLookup, withoutStage, type TrialForm } from './form'

const LOOKUP_DELAY = 400

/** Sets the grade and the textbook of the form. While the parent types an edition, searches the catalogue for matching books. */
export function useBookLookup(form: TrialForm) {
  const page = usePage()
  const books = shallowRef<CatalogueBook[]>([])
  const isOpen = shallowRef(false)
  const loading = shallowRef(false)
  let bookInfoQueryVersion = 0
  let timer: ReturnType<typeof page.after>

  /** Cancels a scheduled lookup, and makes a running one outdated. Returns the version of the next lookup. */
  function cancelLookup() {
    clearTimeout(timer)
    return ++bookInfoQueryVersion
  }

  function show() {
    // Closes the keyboard, which would cover the list.
    page.element?.querySelector<HTMLElement>(':focus')?.blur()
    isOpen.value = true
  }

  async function fetchBookInfoOptions() {
    const version = cancelLookup()
    loading.value = true
    const answer = await queryBookInfo(bookQueryOf(form)).catch((error: unknown) => console.error('查询书本版本失败', error))
    if (version !== bookInfoQueryVersion) return
    loading.value = false
    books.value = Array.isArray(answer) ? answer : []
    if (books.value.length) show()
    // An open list without books says that there are none. After a failure that may be wrong, so close it.
    else if (answer === undefined) isOpen.value = false
  }

  function scheduleBookInfoQuery() {
    if (objectionToLookup(form)) return
    cancelLookup()
    timer = page.after(LOOKUP_DELAY, () => void fetchBookInfoOptions())
  }

  /** Closes the list, and cancels a running lookup, which would open it again. */
  function close() {
    cancelLookup()
    isOpen.value = loading.value = false
  }

  /** Sets the typed edition. Resets the chosen book, the list and a running lookup, as they belong to the old text. */
  function changeEdition(typedEdition: string) {
    close()
    books.value = []
    Object.assign(form, { typedEdition, ...NO_BOOK })
  }

  return reactive({
    books,
    isOpen,
    loading,
    close,
    scheduleBookInfoQuery,
    chooseGrade({ id, name }: Named) {
      Object.assign(form, { gradeId: id, gradeName: name })
      changeEdition('')
    },
    onEditionInput(text: string) {
      changeEdition(withoutStage(text.trimStart(), form.gradeId))
      scheduleBookInfoQuery()
    },
    openEditionPopup() {
      const objection = objectionToLookup(form)
      if (objection) return toast(objection)
      show()
      if (!books.value.length) void fetchBookInfoOptions()
    },
    selectEditionItem(book: CatalogueBook) {
      Object.assign(form, fieldsOfBook(book, form.gradeId))
      close()
    },
  })
}
