/*
 * Checks the helpers that prepare a paper for its analysis page: fitting pictures, filling in
 * types, titling groups, cutting a preview and building the request for a wrong question. They
 * work on plain groups, so no page or server is involved.
 */
import { expect, test } from 'vitest'
import { firstQuestions, fitImages, groupTitle, initData, MATHEMATICS_TYPES, withGroupTypes, wrongQuestionRequest } from './paper'

const group = (typeId: number, ...ids: number[]) => ({ typeId, list: ids.map((questionId) => ({ questionId })) })

// An existing style keeps its kind of quotes, and an empty one gets no leading semicolon. The last
// tag already has a limit, in capitals and with a space before the colon, so it comes back
// unchanged.
test.each([
  ['<IMG src="a">', `<IMG src="a" style='max-width:100%'>`],
  ['<img src="a"  />', `<img src="a" style='max-width:100%' />`],
  ['<img  src="a"  style=" width:50px " alt="b"/>', '<img src="a" style="width:50px; max-width:100%" alt="b"/>'],
  [`<img style=''>`, `<img style='max-width:100%'>`],
  ['<img style="MAX-WIDTH : 5em">', '<img style="MAX-WIDTH : 5em">'],
])('%s fits the screen', (tag, fitted) => {
  expect(fitImages(`a${tag}b`)).toBe(`a${fitted}b`)
})

test('`initData` fits the pictures of sub-questions, too, leaves the original unchanged, and rejects a group without questions', () => {
  // The test keeps a reference to `part`, so it can see below whether the call wrote to the
  // original.
  const part = { questionId: 2, answer: [{ answer: '<img>' }] }
  expect(JSON.stringify(initData([{ typeId: 5, list: [{ questionId: 1, sonQuestionList: [part] }] }]))).toContain('max-width')
  expect(part.answer[0]?.answer).toBe('<img>')
  expect(() => initData([{ typeId: 1 } as never])).toThrow()
})

test('a question without a type gets the type of its group', () => {
  const [typed] = withGroupTypes([{ typeId: 1, list: [{ questionId: 1 }, { questionId: 2, typeId: 2 }] }])
  expect(typed?.list.map(({ typeId }) => typeId)).toEqual([1, 2])
})

// Index 10 lies beyond the ten numerals and falls back to the number 11, and type 99 has no name
// in the table.
test.each([
  [0, 1, '一、单选题 (共3题)'],
  [10, 99, '11、其他 (共3题)'],
])('the title of group %i of type %i', (index, typeId, title) => {
  expect(groupTitle(group(typeId, 1, 2, 3), index, MATHEMATICS_TYPES)).toBe(title)
})

// An empty group uses up nothing but is still listed while questions remain to be taken, hence the
// 0 in [2, 0, 1]. With a count of 2, the first group uses it up and the others are dropped.
test.each([
  [2, [2]],
  [3, [2, 0, 1]],
  [5, [2, 0, 2, 0]],
])('the first %i questions', (count, sizes) => {
  const groups = [group(1, 1, 2), group(2), group(3, 3, 4), group(4)]
  expect(firstQuestions(groups, count).map(({ questions }) => questions.length)).toEqual(sizes)
})

test('a wrong question is sent with its sub-questions, and only if student, book and question are known', () => {
  const tags = { importantLv: 2, reason: '3' }
  const question = { questionId: 7, typeId: '5', sonQuestionList: group(1, 8, 9).list }
  // The type '5' arrives as text and must leave as a number.
  expect(wrongQuestionRequest(question, tags, 1, 2)).toMatchObject({ typeId: 5, sonQuestionIds: [8, 9] })
  expect(wrongQuestionRequest(question, tags, 0, 2)).toBeUndefined()
  expect(wrongQuestionRequest(question, tags, 1, 0)).toBeUndefined()
  expect(wrongQuestionRequest({ questionId: 0 }, tags, 1, 2)).toBeUndefined()
})
