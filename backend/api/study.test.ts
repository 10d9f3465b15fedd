/*
 * Tests the study endpoints from the learner's side: finished levels, reviews, games, medals and
 * the vocabulary test. Each test creates a learner, if needed with prepared state such as sign-ins
 * or due reviews, sends requests in the order the app would, and checks both the answers and the
 * parent object. All levels come from the first two groups of one real book, so the expected coins
 * and word counts follow from its content. Requests are awaited one after another because later
 * figures depend on earlier submissions.
 */
import { expect, test } from 'vitest'
import type { StudySubmit, WordGroupSession } from '@/api/wordGroupRecord'
import { bookById, groupsOf } from '../content'
import { addDays, today } from '../rules/ledger'
import type { Parent } from '../state'
import { newClient } from '../testing'

const book = bookById(4101)!
const [first, second] = groupsOf(book)
const words = first!.words.length

/** Adds a learner. `ask` sends a GET request or, with a body, a POST request, and returns the data or the message of a refusal. */
function learner(account: Partial<Parent> = {}) {
  const { parent, get, post } = newClient(account)
  const ask = async (path: string, body?: unknown) => {
    // eslint-disable-next-line @typescript-eslint/no-explicit-any -- each test checks the fields that it reads
    const { code, msg, data } = await (body === undefined ? get<any>(path) : post<any>(path, body))
    // Any code other than 0 is a refusal, so tests can compare its message directly.
    return code ? msg : data
  }
  return { parent, ask }
}

/**
 * The defaults describe a perfect round of the first group: every word right, 2 stars, 120
 * seconds. Tests override what matters to them.
 */
const submission = (given: Partial<StudySubmit>): StudySubmit => ({
  ...{ groupId: first!.id, reviewId: null, bookId: book.id, unitId: first!.unitId },
  ...{ star: 2, useTime: 120, trueNUm: words, finishTime: '', source: null },
  ...given,
})

test('a finished level changes the level map, the study figures, the calendar and the reviews', async () => {
  const yesterday = addDays(today(), -1)
  const { parent, ask } = learner({ signIns: [yesterday] })
  // Chooses the second group as the current one, which is why the position below is 2 although the
  // first group is the one being finished.
  await ask('/bookUnit/updateUnitStudyNow', { bookId: String(book.id), wordGroupId: String(second!.id) })
  const resultId = await ask('/wordGroupRecord/wordReadSubmit', { groupId: String(first!.id), useTime: 60, wordGroupCode: '1-1' })
  const dictated = { bookId: book.id, businessId: String(first!.id), source: 1, type: 2 }
  // Reading the words, done just before, doesn't count as having dictated them.
  expect(await ask('/wordGroupRecord/findStudyToday', dictated)).toEqual([])
  // Claims 5000 right answers. The coins below equal the number of words in the group, so the
  // back-end caps the claim.
  await ask('/wordGroupRecord/wordUpSubmit', submission({ trueNUm: 5000 }))
  expect(await ask('/wordGroupRecord/findStudyToday', dictated)).toHaveLength(1)
  // A worse repetition: the map below still shows 2 stars, and the coins and new words don't grow
  // a second time.
  await ask('/wordGroupRecord/wordUpSubmit', submission({ star: 1 }))

  expect(parent.coins).toBe(words)
  const map = await ask(`/wordGroupRecord/findBookUnitWordGroup?bookId=${book.id}&pageNum=1&pageSize=7`)
  expect(map.list[0]).toMatchObject({ groupId: first!.id, star: 2, isFinish: 1 })
  expect(await ask(`/wordGroupRecord/selectNowGroup?bookId=${book.id}&pageNum=7`)).toEqual({
    ...{ wordGroupPage: 1, wordGroupPosition: 2 },
    ...{ syncPage: 1, syncPosition: 1 },
  })
  // The time of all three submissions counts, repeated or not: 60 + 120 + 120 seconds are 5
  // minutes.
  expect(await ask('/studyCentre/findStudyToDay')).toMatchObject({ useTime: 5, wordNew: words, wordReview: 0 })
  expect(await ask(`/studyCentre/findStudyBookToDay?bookId=${book.id}`)).toMatchObject({ reviewCount: words })
  const [year, month] = today().split('-').map(Number)
  const calendar = await ask(`/studyCentre/calendar?year=${year}&month=${month}`)
  // Yesterday's sign-in stays the only one, so studying doesn't sign the learner in.
  expect(calendar).toMatchObject({ checkinDays: [{ checkinDate: yesterday }], totalCheckinDays: 1, totalStudyNum: words })
  expect(await ask('/parent/getSignStatus')).toMatchObject({ cumulative: 1 })
  const reviews = await ask(`/userWordGroupReview/selectUserWordGroupReviewByBookId?bookId=${book.id}`)
  expect(reviews[0]).toMatchObject({ planReviewTime: addDays(today(), 1), reviewVOList: [{ groupId: first!.id }] })

  const other = learner()
  // Another account can read this log when it passes the learner's id along with the id of the
  // result.
  expect(await other.ask(`/dictation/selectDictationLog?userId=${parent.id}&dictationId=${resultId}`)).toMatchObject({
    ...{ groupId: first!.id, wordGroupCode: '1-1', number: words, useTime: 60 },
  })
})

test('a review earns coins once, even if it is submitted again', async () => {
  const { parent, ask } = learner({ reviews: [{ id: 5, bookId: book.id, groupId: first!.id, day: addDays(today(), -2) }] })
  const session: WordGroupSession = await ask('/userWordGroupReview/wordGroupReviewUp?reviewId=5&phoneticCategory=1')
  expect(session).toMatchObject({ reviewId: 5, groupId: first!.id })
  const review = submission({ groupId: null, reviewId: 5, trueNUm: 6 })
  await ask('/userWordGroupReview/wordGroupReviewSubmit', review)
  // The repetition answers without data and without a refusal, and pays nothing. An id that never
  // existed, as below, gets a message instead.
  expect(await ask('/userWordGroupReview/wordGroupReviewSubmit', review)).toBeFalsy()
  expect(parent.coins).toBe(6)
  expect(parent.reviews).toEqual([])
  expect(await ask('/userWordGroupReview/wordGroupReviewSubmit', { ...review, reviewId: 6 })).toBe('没有找到这次复习')
})

test('the pronunciation game earns coins once a day, the matching game every time', async () => {
  const { parent, ask } = learner()
  for (const source of [5, 5, 6, 6] as const) await ask('/wordGroupRecord/gameSubmit', submission({ star: null, trueNUm: 6, source }))
  // One of the two sources pays for its first game alone and the other for both: 6 + 6 + 6 = 18.
  expect(parent.coins).toBe(18)
  // Games add neither study time nor new words.
  expect(await ask('/studyCentre/findStudyToDay')).toMatchObject({ useTime: 0, wordNew: 0 })
})

test('a medal is announced once, and its reward can be claimed once', async () => {
  // The first medal is already announced and claimed, and one past day has 120 new words, so the
  // next announcement has to be the second medal.
  const { parent, ask } = learner({
    medals: { announced: 1, claimed: [1] },
    days: { '2026-01-01': { seconds: 60, newWords: 120, sentences: 0, reviews: 0, readings: 0, done: [] } },
  })
  expect(await ask('/studyCentre/findUserMedalVO')).toMatchObject({ sort: 2, num: 380, reward: 30 })
  expect(await ask('/studyCentre/findUserMedalVO')).toBeNull()
  // The amount must match a reward that is due. Asking for 100 is refused, and this failed attempt
  // doesn't use up the 30 that are claimed next.
  expect(await ask('/studyCentre/addRewardIntegral?addIntegral=100')).toBe('没有可领取的奖励')
  await ask('/studyCentre/addRewardIntegral?addIntegral=30')
  expect(await ask('/studyCentre/addRewardIntegral?addIntegral=30')).toBeNull()
  expect(parent.coins).toBe(30)
})

test('an answer of the vocabulary test counts once; the back-end checks it itself', async () => {
  const { ask } = learner()
  const { sessionId, id, currentWord } = await ask('/vocabTest/start')
  const right = currentWord.paraphraseVOS.find(({ flag }: { flag: number }) => flag).paraphrase
  // Sends the right answer but reports it as wrong. The count of 1 correct answer below proves
  // that `isCorrect` is ignored.
  const answer = { sessionId, wordId: id, isCorrect: 0, userAnswer: right }
  const next = await ask('/vocabTest/submit', answer)
  expect(next).toMatchObject({ correctCount: 1, errorCount: 0, finished: false })
  // The same word sent again returns the same state, so neither the counts nor the current word
  // advance twice.
  expect(await ask('/vocabTest/submit', answer)).toEqual(next)
})
