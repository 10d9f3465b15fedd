import { shallowRef } from 'vue'
import { selectBooks, selectBookStudy, updateBookStudyNow, type CurrentBook } from '@/api/bookUnit'
import { IN_BACKGROUND } from '@/http/http'
import { isRefusal } from '@/http/messages'
import { session } from '@/http/session'
import { getStored, onStoredElsewhere, removeStored, store } from '@/phone/storage'
import { storeForParent } from '@/store/parentData'
import { accentOf, firstBook } from './books'
import { pronunciationMode } from './pronunciationMode'

/*
 * The textbook being studied. The phone keeps a copy under "booklist", which is there at once; the server keeps its
 * own, which any of the parent's phones may have changed. At each start and after each sign-in the server is asked
 * until it answers, and its book holds, unless another one was chosen here since. A parent of whom it knows none starts
 * with the first.
 */

type Book = Partial<CurrentBook>
/** Where books are listed, their `id` may be a text. */
type ListedBook = Omit<Book, 'id'> & { bookId: number }

const COPY = 'booklist'
/** The id of a book that was chosen here, until the server has heard of it. */
const UNTOLD = 'UNTOLD_BOOK'
/** The id of the book that the accent belongs to. It outlasts a sign-in, as the accent does. */
const HEARD = 'pronunciationBook'

/** Counts the changes of the copy, for those who follow it. */
const changes = shallowRef(0)
onStoredElsewhere(COPY, () => changes.value++)

/** The book as the phone knows it, an empty record while it knows none. Computed values and watchers follow it. */
export function readCurrentBook(): Book {
  void changes.value
  const stored = getStored(COPY)
  return stored && typeof stored === 'object' && !Array.isArray(stored) ? stored : {}
}

let choices = 0

function keep(book: Book | ListedBook) {
  choices++
  storeForParent(COPY, book)
  store(HEARD, book.bookId)
  changes.value++
}

/** A book is heard in its own accent; but for the same one, an accent that was chosen on this phone stays. */
function takeOver(book: Book) {
  const { bookId } = readCurrentBook()
  if (book.bookId !== (getStored(HEARD) ?? bookId)) pronunciationMode.value = accentOf(book)
  store(HEARD, book.bookId)
  if (book.bookId !== bookId) keep(book)
}

/** Tells whether an answer still counts when it comes: neither for another parent, nor after another choice. */
function whileNothingChanges() {
  const [by, before] = [session.token(), choices]
  return () => session.token() === by && choices === before
}

async function tellChoice() {
  const bookId = getStored(UNTOLD) as number | undefined
  if (!bookId) return
  await updateBookStudyNow({ bookId }, IN_BACKGROUND).catch((failure: unknown) => {
    if (!isRefusal(failure)) throw failure
  })
  if (getStored(UNTOLD) === bookId) removeStored(UNTOLD)
}

/** Brings phone and server together. */
async function settle() {
  const counts = whileNothingChanges()
  await tellChoice()
  const book = await selectBookStudy()
  if (book?.bookId) return void (counts() && takeOver(book))
  if (readCurrentBook().bookId) return
  const first = firstBook(await selectBooks({ editionName: null, grade: null }, IN_BACKGROUND))
  if (!first.bookId || !counts()) return
  keep(first)
}

/** What a page without a book waits for, and in whose name the server was asked. */
let question: { by: string; answer: Promise<void> } | undefined

function pose(answer: Promise<void>) {
  const mine = (question = { by: session.token(), answer })
  answer.catch((error: unknown) => {
    console.error('selectBookStudy', error)
    if (question === mine) question = undefined
  })
  return answer
}

/** Asks once for each start and sign-in, and again after a failure. A guest has no book on the server. */
function ask() {
  const by = session.token()
  if (!by) return Promise.resolve()
  return question?.by === by ? question.answer : pose(settle())
}

/** To be called whenever a page shows, and now and then: somebody may have signed in or out, or the network be back. */
export function refreshCurrentBook() {
  changes.value++
  void ask()
}

/** For a page that can't do without. An empty record says that there is no book at all; a failure may be tried again. */
export async function findCurrentBook() {
  if (!readCurrentBook().bookId) await ask()
  return readCurrentBook()
}

/** The child goes on with another book. The server hears of it first, and without its consent the old one stays. */
export async function chooseBook(book: ListedBook) {
  try {
    await updateBookStudyNow({ bookId: book.bookId })
  } catch (failure) {
    // Only the answer may have been lost: the server has to say which book holds.
    question = undefined
    throw failure
  }
  removeStored(UNTOLD)
  pronunciationMode.value = accentOf(book)
  keep(book)
}

/** The same at once, also without a network: the server hears of it as soon as it can. */
export function switchBook(book: ListedBook) {
  storeForParent(UNTOLD, book.bookId)
  keep(book)
  // One after the other: the last choice has the last word.
  const before = Promise.resolve(question?.answer).catch(() => {})
  void pose(before.then(settle))
}
