/*
 * Checks the reading exercises through requests: coins, the list of wrong questions, its filters,
 * and translations. Most tests first hand in answers with `answer` and then read the effect from
 * the parent or from `wrongRows`. A wrong answer is made by moving on to the next of three
 * choices, so 1 becomes 2 and 3 becomes 1.
 */
import { expect, test } from 'vitest'
import type { AiArticleSummary, AiReadingArticle, WrongQuestionArticle } from '@/api/aiReading'
import type { Paged } from '@/api/records'
import { articleById, sentencesOf } from '../content/articles'
import { addDays, studyOn, today } from '../rules/ledger'
import { questionsOf, type Category } from '../rules/reading/wrongQuestions'
import { tasksOf } from '../rules/tasks'
import { newClient } from '../testing'

type Client = ReturnType<typeof newClient>

const ID = 41010011
const ARTICLE = articleById(ID)!

/** Hands in the questions of a category. The first `wrongCount` answers are wrong, but the phone claims that all are right. */
const answer = (client: Client, categoryType: Category, wrongCount: number, wrongQuestion = 0) =>
  client.post('/aiReading/aiQuestionSubmit', {
    ...{ aiReadingId: ID, categoryType, useTime: 60, num: 99, wrongQuestion },
    aiQuestionDTOList: questionsOf(ARTICLE, categoryType).map(({ id, answer }, index) => ({
      questionId: id,
      order: index < wrongCount ? (answer % 3) + 1 : answer,
      isCorrect: 1,
    })),
  })

/**
 * `filter` is spread last, so a test can replace the book id as well as add conditions.
 */
const wrongRows = async (client: Client, filter = {}) =>
  (await client.post<Paged<WrongQuestionArticle>>('/aiReading/searchAiWrongQuestionPage', { bookId: 4101, ...filter })).data.list

test('the articles of a unit are found', async () => {
  const { data } = await newClient().post<Paged<AiArticleSummary>>('/aiReading/getAiReadingArticles', { bookId: '4101', unitId: '4101001' })
  expect(data.list.map(({ id }) => id)).toEqual([ID])
})

// The first run, with two mistakes, earns 3. Repeating category 1 without a mistake adds nothing
// that day. Category 2 with one mistake adds 4, giving 7. Reading aloud adds 5, not the claimed
// 500, and its repetition adds nothing. Study time counts for all five runs: 5 × 60 = 300 seconds.
test('each exercise earns coins once a day, only for right answers; an article counts as read once', async () => {
  const client = newClient()
  const follow = () => client.post('/aiReading/aiSentenceReadIngSubmit', { aiReadingId: ID, num: 500, useTime: 60 })
  const coins = []
  for (const exercise of [() => answer(client, 1, 2), () => answer(client, 1, 0), () => answer(client, 2, 1), follow, follow]) {
    await exercise()
    coins.push(client.parent.coins)
  }
  expect(coins).toEqual([3, 3, 7, 12, 12])
  expect(studyOn(client.parent)).toMatchObject({ seconds: 300, readings: 1 })
  expect(tasksOf(client.parent).todayTask).toContainEqual(expect.objectContaining({ taskCode: 'AI_READING_STUDY', status: 1 }))
})

test('wrong questions are listed until all questions of their category were practised without a mistake', async () => {
  const client = newClient()
  // Gives the clear status, then the number of wrong questions in category 1 and in category 2. A
  // category without a list counts as 0.
  const status = async () => {
    const { clearStatus, readingCategoryList, sentenceCategoryList } = (await wrongRows(client))[0]!
    return [clearStatus, ...[readingCategoryList, sentenceCategoryList].map((list) => list?.[0]?.questionList.length ?? 0)]
  }
  await answer(client, 1, 2)
  await answer(client, 2, 1)
  expect(await status()).toEqual([0, 2, 1])
  // The last argument marks this as practice of wrong questions. One mistake remains, so the count
  // of category 1 drops from 2 to 1.
  await answer(client, 1, 1, 1)
  expect(await status()).toEqual([0, 1, 1])
  await answer(client, 1, 0, 1)
  expect(await status()).toEqual([0, 0, 1])
  // With the last category cleared, the whole article is. Both categories are then listed again,
  // each with the one question it had before its faultless practice.
  await answer(client, 2, 0, 1)
  expect(await status()).toEqual([1, 1, 1])
  // An ordinary run with mistakes reopens the article with its three new questions, while category
  // 1 stays cleared and hidden.
  await answer(client, 2, 3)
  expect(await status()).toEqual([0, 0, 3])
})

// One fresh mistake is filtered in six ways. A null status means no condition, and both ends of
// the date range are included: today to today finds the article, a range that ends yesterday does
// not.
test.each([
  [{ status: null }, 1],
  [{ status: 0 }, 1],
  [{ status: 1 }, 0],
  [{ bookId: 4102 }, 0],
  [{ startDate: today(), endDate: today() }, 1],
  [{ startDate: addDays(today(), -3), endDate: addDays(today(), -1) }, 0],
])('the filter %j finds %i articles with wrong questions', async (filter, count) => {
  const client = newClient()
  await answer(client, 1, 1)
  expect(await wrongRows(client, filter)).toHaveLength(count)
})

test("a request with another user's id does not return that user's wrong questions", async () => {
  const owner = newClient()
  await answer(owner, 1, 1)
  // The asker must be taken from the sign-in, not from the `userId` in the body.
  expect(await wrongRows(newClient(), { userId: owner.parent.id })).toEqual([])
})

test('an article counts as translated when all its sentences are; an empty or invalid save changes nothing', async () => {
  const client = newClient()
  const save = (rows: unknown) => client.post('/aiReading/aiSentenceTranslateOut', rows)
  const loaded = async () => (await client.get<AiReadingArticle>(`/aiReading/getAiQuestion?id=${ID}`)).data
  const rows = sentencesOf(ARTICLE).map(({ id }) => ({ aiReadingId: ID, sentenceId: id, isFinish: 1, content: '译文' }))

  // The first sentence is sent last and unfinished. It must still be stored under its own id, and
  // it alone keeps the article from counting as translated.
  await save([...rows.slice(1), { ...rows[0], isFinish: 0, content: '一半' }])
  expect((await loaded()).sentenceTranslate).toBe(0)
  expect((await loaded()).paragraphs[0]!.sentences[0]).toMatchObject({ isFinish: 0, content: '一半' })

  await save(rows)
  await save([])
  // The first row is valid by itself, but the null after it must make the whole save fail. If rows
  // were stored one by one, the article would lose its translated state.
  expect((await save([{ ...rows[0], isFinish: 0 }, null])).msg).toBe('没有找到这个句子')
  expect((await loaded()).sentenceTranslate).toBe(1)
})
