/*
 * Tests how the phone's copy of the current book and the server's book are kept in step. `server`
 * holds the simulated state, which the mocked requests read and change; `signIn` starts a
 * synchronisation and `settled` waits until it is over. The tested module keeps its latest
 * synchronisation between tests, so each sign-in needs a token of its own.
 */
import { computed } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { selectBooks, selectBookStudy, updateBookStudyNow, type CurrentBook } from '@/api/bookUnit'
import { session } from '@/http/session'
import { getStored, store } from '@/phone/storage'
import { chooseBook, chooseBookOptimistically, findCurrentBook, readCurrentBook, refreshCurrentBook } from './currentBook'
import { pronunciationMode } from './pronunciationMode'

vi.mock('@/api/bookUnit')

const BRITISH = 102
const AMERICAN = 401
const book = (bookId: number, subjectId = BRITISH) => ({ bookId, subjectId, editionName: '彩虹版' }) as CurrentBook
const LIST = [book(1), book(600), book(7), book(8, AMERICAN)]

const server = { isOffline: false, currentBook: null as CurrentBook | null }
const respond = async <Data>(getAnswer: () => Data) => {
  if (server.isOffline) throw { errMsg: 'request:fail' }
  // Runs during the call itself, so an answer reflects the server's state when the request was
  // made, not when the answer arrives.
  return getAnswer()
}

let signIns = 0
function signIn() {
  // A synchronisation is reused while the token stays the same; a new token forces a new one.
  const token = `token ${++signIns}`
  session.token = () => token
  refreshCurrentBook()
}
/** Resolves when all pending requests have been answered. */
const settled = () => new Promise((resolve) => setTimeout(resolve))

beforeEach(() => {
  localStorage.clear()
  vi.clearAllMocks()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  Object.assign(server, { isOffline: false, currentBook: null })
  session.token = () => ''
  vi.mocked(selectBookStudy).mockImplementation(() => respond(() => server.currentBook))
  vi.mocked(selectBooks).mockImplementation(() => respond(() => LIST))
  vi.mocked(updateBookStudyNow).mockImplementation(({ bookId }) =>
    respond(() => void (server.currentBook = LIST.find((one) => one.bookId === bookId)!)),
  )
})

test("the phone's copy is returned at once, and replaced when another phone has chosen another book", async () => {
  store('booklist', book(7))
  server.currentBook = book(8)
  const shown = computed(() => readCurrentBook().bookId)
  signIn()
  // Both values are read before any answer has arrived. Later the computed value must change by
  // itself to book 8.
  expect([shown.value, (await findCurrentBook()).bookId]).toEqual([7, 7])
  await settled()
  expect([shown.value, getStored('booklist')]).toEqual([8, book(8)])
})

test('without a copy, a page waits for the server, and can retry after a failure', async () => {
  Object.assign(server, { isOffline: true, currentBook: book(8) })
  signIn()
  // This call shares the synchronisation that `signIn` began. Its failure clears the record, so
  // the next call asks the server again.
  await expect(findCurrentBook()).rejects.toBeTruthy()
  server.isOffline = false
  expect(await findCurrentBook()).toEqual(book(8))
  expect(selectBooks).not.toHaveBeenCalled()
})

test('an account without a book gets the trial book', async () => {
  signIn()
  expect(await findCurrentBook()).toEqual(book(600))
})

test.each([
  ['`chooseBook`', () => chooseBook(book(7))],
  ['`chooseBookOptimistically`', async () => chooseBookOptimistically(book(7))],
])('a book chosen with %s is not replaced by an older answer of the server', async (_, choose) => {
  let answerLate = (_late: CurrentBook) => {}
  // Only the first request gets this pending promise. It is answered with book 8 after book 7 was
  // chosen, and storing book 7 has already made that answer outdated.
  vi.mocked(selectBookStudy).mockReturnValueOnce(new Promise((resolve) => (answerLate = resolve)))
  signIn()
  await choose()
  answerLate(book(8))
  await settled()
  expect([readCurrentBook().bookId, server.currentBook?.bookId]).toEqual([7, 7])
})

test('a book that was chosen offline is sent to the server later', async () => {
  Object.assign(server, { isOffline: true, currentBook: book(1) })
  signIn()
  // Only the latest choice is kept for sending, so 7 replaces 8. After the next sign-in it is sent
  // before the server's book is read; otherwise the server's book 1 would replace it.
  for (const bookId of [8, 7]) chooseBookOptimistically({ bookId })
  await settled()
  server.isOffline = false
  signIn()
  await settled()
  expect([readCurrentBook().bookId, server.currentBook?.bookId]).toEqual([7, 7])
})

test('`chooseBookOptimistically` keeps the accent that the child has chosen', async () => {
  server.currentBook = book(1)
  signIn()
  await settled()
  // Book 7 is British, with accent 1, so a 2 at the end shows that the choice left the accent
  // alone.
  pronunciationMode.value = 2
  chooseBookOptimistically({ bookId: 7 })
  await settled()
  expect([server.currentBook?.bookId, pronunciationMode.value]).toEqual([7, 2])
})

test('an answer that arrives after the parent has signed out is ignored', async () => {
  server.currentBook = book(8)
  signIn()
  // The request is already under way. When its answer comes, the token differs from the one it
  // began with, so nothing is stored.
  session.token = () => ''
  await settled()
  expect(getStored('booklist')).toBeUndefined()
})

test('the accent stays when the server returns another book, and changes with a book that the parent chooses', async () => {
  pronunciationMode.value = 1
  server.currentBook = book(8, AMERICAN)
  signIn()
  await settled()
  expect([readCurrentBook().bookId, pronunciationMode.value]).toEqual([8, 1])
  // Book 8 is already stored, but only an explicit choice applies its accent: subject 401 is above
  // 102, which gives 2.
  await chooseBook(book(8, AMERICAN))
  expect(pronunciationMode.value).toBe(2)
})

test("if the server's reply to a choice was lost, the next synchronisation returns the chosen book", async () => {
  server.currentBook = book(8)
  signIn()
  await settled()
  // The server takes the change, yet the phone sees a failure and keeps book 8. `chooseBook` then
  // forgets the finished synchronisation, without which the refresh under the same token would ask
  // nothing.
  vi.mocked(updateBookStudyNow).mockImplementationOnce(async () => {
    server.currentBook = book(7)
    throw { errMsg: 'request:fail' }
  })
  await expect(chooseBook(book(7))).rejects.toBeTruthy()
  refreshCurrentBook()
  await settled()
  expect(readCurrentBook().bookId).toBe(7)
})
