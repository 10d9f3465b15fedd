import { reactive, shallowRef } from 'vue'
import { queryBookInfo, type CatalogueBook } from '@/api/goods'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import type { Named } from '@/shared/courses/trialLesson'
import { bookQueryOf, fieldsOfBook, NO_BOOK, objectionToLookup, withoutStage, type TrialForm } from './form'

const LOOK_UP_AFTER = 400

/** The form's grade and edition, and the books that the catalogue has for them. */
export function useBookLookup(form: TrialForm) {
  const page = usePage()
  const books = shallowRef<CatalogueBook[]>([])
  const isOpen = shallowRef(false)
  const loading = shallowRef(false)
  let bookInfoQueryVersion = 0
  let timer: ReturnType<typeof page.after>

  function overtake() {
    clearTimeout(timer)
    return ++bookInfoQueryVersion
  }

  function show() {
    // The keyboard would hide the list.
    page.element?.querySelector<HTMLElement>(':focus')?.blur()
    isOpen.value = true
  }

  async function fetchBookInfoOptions() {
    const version = overtake()
    loading.value = true
    const answer = await queryBookInfo(bookQueryOf(form)).catch((error: unknown) => console.error('查询书本版本失败', error))
    if (version !== bookInfoQueryVersion) return
    loading.value = false
    books.value = Array.isArray(answer) ? answer : []
    if (books.value.length) show()
    // Whoever has opened the list reads there that it is empty, but not because of a failure.
    else if (answer === undefined) isOpen.value = false
  }

  function scheduleBookInfoQuery() {
    if (objectionToLookup(form)) return
    overtake()
    timer = page.after(LOOK_UP_AFTER, () => void fetchBookInfoOptions())
  }

  /** A lookup on its way would open the list again. */
  function close() {
    overtake()
    isOpen.value = loading.value = false
  }

  /** Another text is another book: the chosen one, the list and a lookup on its way all belong to the old text. */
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
