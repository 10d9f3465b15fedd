/*
 * Checks the HTML of questions from their raw data: numbering, typeset answers, grades, analyses
 * and the colours of pictures. Most cases parse the HTML and compare the text or the elements in
 * it, so they don't depend on the exact markup. Questions are built with the mathematics variant
 * unless a case passes the English one.
 */
import { expect, test } from 'vitest'
import type { PaperQuestion } from '@/api/papers'
import { QUESTION_COLORS } from './colors'
import { english } from './english'
import { mathematics } from './mathematics'
import { setMathDom, type AnswerLabel } from './questionHtml'
import { injectQuestionNumber } from './questionNumber'

const question = (fields: Partial<PaperQuestion>): PaperQuestion => ({ questionId: 1, title: '题', ...fields })
const build = (fields: Partial<PaperQuestion>, variant = mathematics, label: AnswerLabel = 'answer') =>
  setMathDom(question(fields), 1, variant, label)

function parseHtml(html: string) {
  const element = document.createElement('div')
  element.innerHTML = html
  return element
}

/** Returns the text of a row, with "+" after each right answer and "!" after each wrong one. */
function read(html: string) {
  // The marks make grades visible in plain text: 'B+' is a B graded right, '①.2!' a blank graded
  // wrong, and an item without a grade gets no mark.
  const element = parseHtml(html)
  for (const item of element.querySelectorAll('.answer-item-1')) item.append('+')
  for (const item of element.querySelectorAll('.answer-item-0')) item.append('!')
  return element.textContent
}

/**
 * Only 乙 is right. It has the id 11 and is shown as option B.
 */
const options = ['甲', '乙', '丙', '丁'].map((text, index) => ({ answerId: 10 + index, answer: `<p>${text}</p>`, isTrue: +(index === 1) }))
/**
 * The right answer is 3. An empty `answer` stands for a blank that the student has left out, and
 * without `isTrue` the answer has no grade.
 */
const blank = (answer: string, isTrue?: number) =>
  question({ typeId: 4, answer: [{ answer: '3' }], studentAnswer: answer ? [{ answer, isTrue }] : [] })

// Opening tags stay in front of the number, and so does text before a picture. In 'q<p，r>s' the
// '<p' begins no tag, so the number comes first. Without a number, even the line break stays as it
// is.
test.each([
  ['<div><P id="a">题', 3, '<div><P id="a">3.题'],
  ['看<img src="a">', 3, '看3.<img src="a">'],
  ['a$or$b\nc', 3, '3.a或b<br>c'],
  ['q<p，r>s', 3, '3.q<p，r>s'],
  ['', 3, '3.'],
  ['a\nb', undefined, 'a\nb'],
])('%j is numbered %s', (html, number, numbered) => {
  expect(injectQuestionNumber(html, number)).toBe(numbered)
})

/**
 * Keeps backslashes as typed. In an ordinary string, the `\n` of `C:\new` would become a line
 * break.
 */
const tex = String.raw

// An empty second value means that nothing may be typeset and the answer must appear exactly as
// typed. As TeX, '1 2/3' would lose its space, '5~10' its tilde and '{1,2}' its braces.
test.each([
  ['3', '3'],
  ['1 2/3', ''],
  ['5~10', ''],
  ['{1,2}', ''],
  ['a&b', ''],
  ['$5 or $6', ''],
  [tex`1\2`, ''],
  [tex`C:\new`, ''],
  ['2^10', ''],
  ['hello_world', ''],
  ['2 -2', ''],
  ['1,000', ''],
  ["it's", ''],
  ['apple', ''],
  ['这是直角三角形', ''],
  ['a<b>c', 'a<b>c'],
  ['if a<b and c>d', ''],
  ['3厘米', '3厘米'],
  ['50%', '50%'],
  ['😀', '😀'],
  ['x^2 + 1', 'x2+1'],
  ['当a_{n}最大时通项为正', '当an最大时通项为正'],
  ['$x$', 'x'],
  ['约$3$个', '3'],
  [tex`\{1,2\}`, '{1,2}'],
  [tex`\\text{1 2}`, '1 2'],
  [' <p><b>3</b>x</p> <p>1 2/3</p>', '3x'],
])('in the answer %j, only %j is typeset', (answer, typeset) => {
  const element = parseHtml(mathematics.renderStudentBlank(answer))
  // Typeset text can contain no-break and zero-width spaces, which must not count as differences.
  const plain = (text: string | null) => text!.replaceAll('\u00a0', ' ').replaceAll('\u200b', '')
  expect([...element.querySelectorAll('.katex')].map((formula) => plain(formula.textContent)).join('')).toBe(typeset)
  if (!typeset) expect(plain(element.textContent)).toBe(answer)
})

const chose = (...answerIds: number[]) => answerIds.map((answerId) => ({ answerId, isTrue: +(answerId === 11) }))

// After the question come the student's answers, the right answers and the overall grade. The
// chosen ids 13, 11 and 99 read 'D!B+?!', as 99 matches no option. A sub-question without an
// answer is marked wrong in its row but leaves the overall grade true, and a question of unknown
// type gives empty rows and true.
test.each<[string, Partial<PaperQuestion>, string, string, boolean]>([
  ['a choice', { typeId: '2', answer: options, studentAnswer: chose(13, 11, 99) }, 'D!B+?!', 'B', false],
  [
    'a choice with ids as text',
    { typeId: 1, answer: options, studentAnswer: JSON.parse('[{"answerId":"11","isTrue":1}]') },
    'B+',
    'B',
    true,
  ],
  ['a judgment', { typeId: 3, answer: [{ isTrue: 1 }], studentAnswer: [{ answer: 0, isTrue: '0' }] }, '×!', '√', false],
  ['an inequality', blank('x<3', 1), '①.x<3+', '①.3', true],
  ['an answer without a grade', blank('2'), '①.2', '①.3', false],
  [
    'two solutions',
    {
      typeId: 7,
      answer: ['1or2', '1 or more', '2$or$4', '$x$or$-3$', '$$x$$or$$y$$', '直线 OR'].map((answer) => ({ answer })),
      studentAnswer: [{ answer: '2$or$4', isTrue: 1 }],
    },
    '①.2or4+',
    '①.1或2②.1 或 more③.2或4④.x或−3⑤.x或y⑥.直线 OR',
    true,
  ],
  [
    'a sub-question without an answer',
    { typeId: 5, sonQuestionList: [blank('3', 1), blank('')] },
    '（1）①.3+（2）未作答!',
    '（1）①.3（2）①.3',
    true,
  ],
  ['a wrong sub-question', { typeId: 8, sonQuestionList: [blank('2', 0)] }, '（1）①.2!', '（1）①.3', false],
  ['an unknown type', { ...blank('2', 0), typeId: 6 }, '', '', true],
  ['a question without a title', { ...blank('2', 0), title: '' }, '', '', true],
])('%s: the answers and their grades', (_, fields, own, right, isTrue) => {
  const shown = build(fields)
  expect([read(shown.renderedStudentAnswer), read(shown.renderedTrueAnswer), shown.isTrue]).toEqual([own, right, isTrue])
})

test('the options are those in `answer`, even if `answers` contains the right one, and keep their paragraphs', () => {
  // The two lists disagree: `answer` marks the second option as right, `answers` its first entry.
  // The label 'answers' makes the right answer A, while the four options still come from `answer`.
  const shown = build({ typeId: 1, answer: options, answers: [{ isTrue: 1 }] }, mathematics, 'answers')
  const items = parseHtml(shown.renderedChildrenQuestion).querySelectorAll('.quetion-option > .quetion-option-item')
  expect([...items].map((item) => item.textContent)).toEqual(['A.甲', 'B.乙', 'C.丙', 'D.丁'])
  expect(read(shown.renderedTrueAnswer)).toBe('A')
})

// The heading 【解析】 is removed at the start only, so the later one stays. Type 7 appends the
// analysis of its sub-question, type 4 leaves it out, and the unknown type 6 shows nothing.
test.each([
  [4, '总【解析】'],
  [7, '总【解析】分'],
  [6, ''],
])('the analysis of type %i', (typeId, text) => {
  const sonQuestionList = [question({}), question({ parse: '分' })]
  expect(read(build({ typeId, parse: '【解析】总【解析】', sonQuestionList }).renderedParse)).toBe(text)
})

test('a root has the colour of its answer', () => {
  const studentAnswer = [1, 0].map((isTrue) => ({ answer: '\\sqrt2', isTrue }))
  const roots = parseHtml(build({ typeId: 4, studentAnswer }).renderedStudentAnswer).querySelectorAll('img')
  // The colour sits in the percent-encoded address of the picture, so that must be decoded before
  // the search for `fill`.
  expect([...roots].map(({ src }) => /fill="(.*?)"/.exec(decodeURIComponent(src))?.[1])).toEqual([
    QUESTION_COLORS.right,
    QUESTION_COLORS.wrong,
  ])
})

test('in English, sub-questions make a composite, and words and prices stay as they are', () => {
  const sonQuestionList = [
    question({ answerType: 1, title: 'Who?', answer: options.slice(0, 2) }),
    question({ answerType: '5', title: 'Say', answer: [{ answer: 'word or $2, $3' }] }),
  ]
  // The outer answer type 1 alone would make this a choice. In mathematics, the separate word "or"
  // in the right answer would become 或.
  const shown = build({ answerType: 1, sonQuestionList }, english)
  expect(read(shown.renderedChildrenQuestion)).toBe('(1)Who?A.甲B.乙(2)Say')
  expect(read(shown.renderedTrueAnswer)).toBe('（1）B（2）①.word or $2, $3')
})
