import { shallowRef } from 'vue'
import { selectBooks, selectBookStudy, updateBookStudyNow, type CurrentBook } from '@/api/bookUnit'
import { IN_BACKGROUND } from '@/http/http'
import { isRefusal, isRejection } from '@/http/messages'
import { session } from '@/http/session'
import { getStored, onStoredElsewhere, removeStored } from '@/phone/storage'
import { storeForParent } from '@/store/parentData'
import { accentOf, defaultBookOf } from './books'
import { pronunciationMode } from './pronunciationMode'

/*
 * The textbook that the child studies. The phone stores a copy of it, so that pages can show it at once. The server's book may be newer:
 * the parent may have chosen another one on another phone. So the copy is synchronised at each start of the app and after each sign-in.
 * If the server knows no book for this parent, the child gets a default book.
 */

type Book = Partial<CurrentBook>
/** A book from a list that the parent can choose from. Its `id` is left out: some lists have it as text. */
type ListedBook = Omit<Book, 'id'> & { bookId: number }

const BOOK_KEY = 'booklist'
/** Stores the id of a chosen book until the server has accepted it. */
const UNSENT_CHOICE_KEY = 'UNTOLD_BOOK'

/** Increases when the stored book may have changed, so that computed values are updated. */
const storedBookVersion = shallowRef(0)
onStoredElsewhere(BOOK_KEY, () => storedBookVersion.value++)

/** Returns the phone's copy of the book, or an empty object if there is none. Computed values that call this are updated. */
export function readCurrentBook(): Book {
  void storedBookVersion.value
  const stored = getStored(BOOK_KEY)
  return stored && typeof stored === 'object' && !Array.isArray(stored) ? stored : {}
}

let storeCount = 0

function storeBook(book: Book | ListedBook) {
  storeCount++
  storeForParent(BOOK_KEY, book)
  storedBookVersion.value++
}

/** Returns a function that tells whether the same parent is still signed in and no other book was stored since. */
function watchForChanges() {
  const [token, count] = [session.token(), storeCount]
  return () => session.token() === token && storeCount === count
}

async function sendUnsentChoice() {
  const bookId = getStored(UNSENT_CHOICE_KEY) as number | undefined
  if (!bookId) return
  await updateBookStudyNow({ bookId }, IN_BACKGROUND).catch((failure: unknown) => {
    if (!isRefusal(failure)) throw failure
  })
  if (getStored(UNSENT_CHOICE_KEY) === bookId) removeStored(UNSENT_CHOICE_KEY)
}

/**
 * Sends the book that was chosen on this phone, if the server lacks it. Then stores the server's book on the phone. If neither of them has
 * a book, stores the default book. Some servers refuse to name a book before one was chosen: then the default book is stored, too, but the
 * function rejects, so that the server is asked again later.
 */
async function syncBook() {
  const isUnchanged = watchForChanges()
  await sendUnsentChoice()
  let refusal: unknown
  const book = await selectBookStudy().catch((failure: unknown) => {
    if (!isRejection(failure)) throw failure
    refusal = failure
  })
  if (book?.bookId) {
    // The accent stays: the child may have chosen another one than the book's.
    if (isUnchanged() && book.bookId !== readCurrentBook().bookId) storeBook(book)
    return
  }
  if (!readCurrentBook().bookId) {
    const defaultBook = defaultBookOf(await selectBooks({ editionName: null, grade: null }, IN_BACKGROUND))
    if (defaultBook.bookId && isUnchanged()) storeBook(defaultBook)
  }
  if (refusal) throw refusal
}

/** The latest synchronisation, pending or successful, and the login token with which it began. */
let latestSync: { token: string; finished: Promise<void> } | undefined

function recordSync(finished: Promise<void>) {
  const sync = (latestSync = { token: session.token(), finished })
  finished.catch((error: unknown) => {
    console.error('selectBookStudy', error)
    if (latestSync === sync) latestSync = undefined
  })
  return finished
}

/** Synchronises the book once for each start and sign-in, and again after a failure. Does nothing for guests: they have no book. */
function syncOnce() {
  const token = session.token()
  if (!token) return Promise.resolve()
  return latestSync?.token === token ? latestSync.finished : recordSync(syncBook())
}

/** Called regularly and whenever a page shows: the parent may have signed in or out, or the phone may be online again. */
export function refreshCurrentBook() {
  storedBookVersion.value++
  void syncOnce()
}

/**
 * Returns the phone's copy of the book, or waits for the server if there is none. Returns an empty object if there is no book at all.
 * Throws if the server can't be reached; the caller may retry.
 */
export async function findCurrentBook() {
  if (!readCurrentBook().bookId)
    await syncOnce().catch((failure: unknown) => {
      if (!readCurrentBook().bookId) throw failure
    })
  return readCurrentBook()
}

/** Changes the book when the server has accepted it. Throws if the server refuses it or can't be reached. */
export async function chooseBook(book: ListedBook) {
  try {
    await updateBookStudyNow({ bookId: book.bookId })
  } catch (failure) {
    // The server may have changed the book all the same, if only its reply was lost: synchronise again.
    latestSync = undefined
    throw failure
  }
  removeStored(UNSENT_CHOICE_KEY)
  pronunciationMode.value = accentOf(book)
  storeBook(book)
}

/** Changes the book at once and sends the choice in the background, also later if the phone is offline. The accent stays. */
export function chooseBookOptimistically(book: ListedBook) {
  storeForParent(UNSENT_CHOICE_KEY, book.bookId)
  storeBook(book)
  // Wait for the previous synchronisation, so that the server gets the choices in their order.
  const previous = Promise.resolve(latestSync?.finished).catch(() => {})
  void recordSync(previous.then(syncBook))
}
