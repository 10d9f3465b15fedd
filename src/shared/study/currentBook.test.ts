import { computed } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { selectBooks, selectBookStudy, updateBookStudyNow, type CurrentBook } from '@/api/bookUnit'
import { session } from '@/http/session'
import { getStored, removeStored, store } from '@/phone/storage'
import { chooseBook, findCurrentBook, readCurrentBook, refreshCurrentBook, switchBook } from './currentBook'
import { pronunciationMode } from './pronunciationMode'

vi.mock('@/api/bookUnit')

const BRITISH = 102
const AMERICAN = 401
const book = (bookId: number, subjectId = BRITISH) => ({ bookId, subjectId, editionName: '彩虹版' }) as CurrentBook
const LIST = [book(1), book(600), book(7), book(8, AMERICAN)]

/** What the server knows; nobody reaches it while it is `away`. */
const server = { away: false, studied: null as CurrentBook | null }
const answer = async <Data>(act: () => Data) => {
  if (server.away) throw { errMsg: 'request:fail' }
  return act()
}

let signIns = 0
function signIn() {
  const token = `token ${++signIns}`
  session.token = () => token
  refreshCurrentBook()
}
/** The answers that are on their way have come. */
const settled = () => new Promise((resolve) => setTimeout(resolve))

beforeEach(() => {
  localStorage.clear()
  vi.clearAllMocks()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  Object.assign(server, { away: false, studied: null })
  session.token = () => ''
  vi.mocked(selectBookStudy).mockImplementation(() => answer(() => server.studied))
  vi.mocked(selectBooks).mockImplementation(() => answer(() => LIST))
  vi.mocked(updateBookStudyNow).mockImplementation(({ bookId }) =>
    answer(() => void (server.studied = LIST.find((one) => one.bookId === bookId)!)),
  )
})

test("the phone's copy is there at once, and gives way to the book that another phone has chosen", async () => {
  store('booklist', book(7))
  server.studied = book(8)
  const shown = computed(() => readCurrentBook().bookId)
  signIn()
  expect([shown.value, (await findCurrentBook()).bookId]).toEqual([7, 7])
  await settled()
  expect([shown.value, getStored('booklist')]).toEqual([8, book(8)])
})

test('a page without a book waits for the answer, and may ask again after a failure', async () => {
  Object.assign(server, { away: true, studied: book(8) })
  signIn()
  await expect(findCurrentBook()).rejects.toBeTruthy()
  server.away = false
  expect(await findCurrentBook()).toEqual(book(8))
  expect(selectBooks).not.toHaveBeenCalled()
})

test('an account without a book starts with the trial book', async () => {
  signIn()
  expect(await findCurrentBook()).toEqual(book(600))
})

test.each([
  ['chosen with the consent of the server', () => chooseBook(book(7))],
  ['picked at once', async () => switchBook(book(7))],
])('a book that is %s is not replaced by an older answer', async (_, choose) => {
  let answerLate = (_late: CurrentBook) => {}
  vi.mocked(selectBookStudy).mockReturnValueOnce(new Promise((resolve) => (answerLate = resolve)))
  signIn()
  await choose()
  answerLate(book(8))
  await settled()
  expect([readCurrentBook().bookId, server.studied?.bookId]).toEqual([7, 7])
})

test('a book that was picked without a network reaches the server later', async () => {
  Object.assign(server, { away: true, studied: book(1) })
  signIn()
  for (const bookId of [8, 7]) switchBook({ bookId })
  await settled()
  server.away = false
  signIn()
  await settled()
  expect([readCurrentBook().bookId, server.studied?.bookId]).toEqual([7, 7])
})

test('a book that was picked at once is heard in the accent that the child has chosen', async () => {
  server.studied = book(1)
  signIn()
  await settled()
  pronunciationMode.value = 2
  switchBook({ bookId: 7 })
  await settled()
  expect([server.studied?.bookId, pronunciationMode.value]).toEqual([7, 2])
})

test("the answer to an earlier parent's question is not kept", async () => {
  server.studied = book(8)
  signIn()
  session.token = () => ''
  await settled()
  expect(getStored('booklist')).toBeUndefined()
})

test('the accent follows a book that was chosen elsewhere; the one that was chosen here for it stays, also after a sign-out', async () => {
  pronunciationMode.value = 1
  server.studied = book(8, AMERICAN)
  signIn()
  await settled()
  expect(pronunciationMode.value).toBe(2)
  pronunciationMode.value = 1
  removeStored('booklist')
  signIn()
  await settled()
  expect([readCurrentBook().bookId, pronunciationMode.value]).toEqual([8, 1])
})

test('the accent that was chosen for the first book stays, also once the server knows of that book', async () => {
  signIn()
  await settled()
  pronunciationMode.value = 2
  removeStored('booklist')
  server.studied = book(600)
  signIn()
  await settled()
  expect([readCurrentBook().bookId, pronunciationMode.value]).toEqual([600, 2])
})

test('the accent that was chosen for a book that the phone knew before the server stays, also after a sign-out', async () => {
  store('booklist', book(8, AMERICAN))
  server.studied = book(8, AMERICAN)
  signIn()
  await settled()
  pronunciationMode.value = 1
  removeStored('booklist')
  signIn()
  await settled()
  expect(pronunciationMode.value).toBe(1)
})

test('after a choice whose answer was lost, the book is the one that the server names', async () => {
  server.studied = book(8)
  signIn()
  await settled()
  vi.mocked(updateBookStudyNow).mockImplementationOnce(async () => {
    server.studied = book(7)
    throw { errMsg: 'request:fail' }
  })
  await expect(chooseBook(book(7))).rejects.toBeTruthy()
  refreshCurrentBook()
  await settled()
  expect(readCurrentBook().bookId).toBe(7)
})
