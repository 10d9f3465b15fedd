/*
 * Checks the list of papers and the screens of a single paper for mathematics and English.
 * `openPapersOf` leads to the list and returns the entries from the server's reply, whose titles
 * and ids the tests use afterwards. `questionsOf` then waits for a paper to be complete, so that
 * `first()` and `nth()` point to settled questions. A paper opened from the list shows the child's
 * answers, while the mathematics paper opened with `paperId` alone offers to collect wrong
 * questions instead.
 */
import type { Locator, Page } from '@playwright/test'
import type { PaperQuestion, TrainingPaper, TrainingPaperEntry } from '../src/api/papers'
import { expect, test, type App } from './app'

const LIST = 'pkg-intensive-training/index'
const PAPER = 'pkg-intensive-training/paper-detail'
const RED = 'rgb(249, 65, 58)'

/**
 * Without `exact`, the name "添加错题" would also match the button "已添加错题".
 */
const button = (within: Locator | Page, name: string) => within.getByRole('button', { name, exact: true })

/** Opens the papers of a finished lesson from the page "我的课程". The demo child has answered all of them. */
async function openPapersOf(app: App, className: string) {
  await app.signIn({ demo: true })
  const courses = await app.open('pkg-extra/my-course/index')
  const answered = app.browser.waitForResponse('**/schedulePaper/*')
  await button(courses.getByRole('article').filter({ hasText: className }).last(), '强化训练').click()
  const { data: entries } = (await (await answered).json()) as { data: TrainingPaperEntry[] }
  return { list: app.page(LIST), entries }
}

/** Waits until all questions are rendered, and returns them. */
async function questionsOf(paper: Locator) {
  await expect(paper.locator('.paper')).toHaveAttribute('aria-busy', 'false')
  // Each heading ends with its number of questions: "(共5题)" gives 5. A heading without it gives
  // NaN, which would make the whole sum NaN.
  const counts = (await paper.getByRole('heading', { level: 2 }).allInnerTexts()).map((title) => Number(/\(共(\d+)题\)$/.exec(title)?.[1]))
  // `reduce` has no start value and throws on an empty list, so a paper without headings fails
  // here.
  await expect(paper.getByRole('article')).toHaveCount(counts.reduce((sum, count) => sum + count))
  return paper.getByRole('article')
}

test('a mathematics paper shows formulas and marks, and runs no code from an answer', async ({ app, page }) => {
  // The answers hold a `<` that starts no tag, an image whose failed loading would change the page
  // title, a frame, and an image in entities that becomes a tag only if the text is decoded and
  // parsed again.
  const hostile: PaperQuestion = {
    questionId: 1,
    title: '<p>化简 $\\dfrac{\\sqrt{8}}{2}$</p>',
    answer: [{ answer: '\\sqrt{2}' }],
    studentAnswer: [
      { answer: 'x<3', isTrue: 0 },
      { answer: '<img src="/none" onerror="document.title=\'taken\'"><iframe src="/"></iframe>', isTrue: 0 },
      { answer: '<b>$1$ &lt;img src=x onerror=document.title=`taken`&gt;</b>', isTrue: 0 },
    ],
  }
  await page.route('**/questionAnswer/*', async (route) => {
    const json = (await (await route.fetch()).json()) as { data: TrainingPaper }
    // The group goes to the front, so the first question on the screen is this one. It is in the
    // list twice, with the same `questionId`.
    json.data.questionList!.unshift({ typeId: 4, list: [hostile, hostile] })
    await route.fulfill({ json })
  })
  const { list, entries } = await openPapersOf(app, '数学同步')
  await expect(list.getByRole('article').first()).toContainText(/强化训练1.+上课时间：19:00-20:00授课老师：王老师/)
  await button(list, '试卷解析').first().click()

  const paper = app.page(PAPER)
  const first = (await questionsOf(paper)).first()
  await expect(paper.getByRole('heading', { name: entries[0]!.title })).toBeVisible()
  // KaTeX gives this class to a formula that it can't parse.
  await expect(paper.locator('.katex-error')).toHaveCount(0)
  // A dollar sign or backslash on the screen would be a formula left as source text.
  await expect(paper).not.toContainText(/[$\\]/)
  // Parsed as markup, `<b` would open a tag and the rest of the comparison would vanish from the
  // text.
  await expect(paper).toContainText(/已知a<b<c，则下列说法正确的是.+A\.[ab]<[bc]，分成/)
  await expect(paper).toContainText('如果a<b，那么4×a<4×b，前一个的周长更短。')
  await expect(button(paper, '添加错题')).toHaveCount(0)

  // The sign of the root is a picture, as wide as the term below it.
  const root = first.locator('.title .mfrac .sqrt')
  // With 0 digits, the widths may differ by less than half a pixel.
  expect((await root.getByRole('img').boundingBox())!.width).toBeCloseTo((await root.boundingBox())!.width, 0)

  await expect(first.getByText('我的答案:')).toHaveCSS('color', RED)
  await expect(first.locator('.answer-item-0 .katex').first()).toContainText('x<3')
  await expect(paper.locator('[onerror], iframe')).toHaveCount(0)
  await expect(page).not.toHaveTitle('taken')
})

test('a question is added to the wrong-question book once, and is marked as added after a reload', async ({ app, page }) => {
  const { entries } = await openPapersOf(app, '数学同步')
  const paper = await app.open(`${PAPER}?paperId=${entries[0]!.id}`)
  const questions = await questionsOf(paper)
  await expect(paper).not.toContainText('我的答案')

  const sent: unknown[] = []
  // `push` returns the new length, so the first request is recorded and aborted, and later ones
  // are recorded and passed on.
  await page.route('**/addWrongQuestion', (route) => (sent.push(route.request().postDataJSON()) === 1 ? route.abort() : route.fallback()))
  await button(questions.nth(1), '添加错题').click()
  const dialog = page.getByRole('dialog', { name: '重要程度丨错误原因' })
  await dialog.getByRole('radio', { name: '非常重要' }).click()
  await dialog.getByRole('radio', { name: '运算错误' }).click()
  // Both clicks happen in one call inside the page, faster than a user could tap. They may cause
  // one submission only.
  await button(dialog, '确定').evaluate((confirm: HTMLElement) => [confirm.click(), confirm.click()])
  await expect(app.toast('添加成功')).toBeVisible()
  await expect(button(questions.nth(1), '已添加错题')).toBeDisabled()
  // One request is the aborted one, the other its repetition with the same content.
  expect(sent).toHaveLength(2)
  expect(sent[1]).toEqual(sent[0])
  expect(sent[1]).toMatchObject({ source: 4, importantLevel: 3, wrongReason: '3' })

  await button(questions.first(), '添加错题').click()
  // The dialog for another question starts with the choices made for the previous one.
  await expect(dialog.getByRole('radio', { checked: true })).toHaveText(['非常重要', '运算错误'])
  await page.reload()
  await expect(button(questions.nth(1), '已添加错题')).toBeVisible()
})

test('an English paper has no report, but shows the child’s answers', async ({ app }) => {
  const { list } = await openPapersOf(app, '英语同步')
  await expect(button(list, '试卷解析').first()).toBeEnabled()
  await expect(button(list, '答卷报告')).toHaveCount(0)
  await button(list, '试卷解析').first().click()

  const paper = app.page('pkg-intensive-training/paper-english-detail')
  const questions = await questionsOf(paper)
  await expect(paper.getByRole('heading', { level: 2 }).first()).toContainText('一、单选 (共')
  await expect(questions.first()).toContainText(/^1\..+我的答案: [A-D√×]+正确答案: [A-D√×]+题目解析: ./)
  // All four options must keep both of their `<` signs, as in `A.a<b<c`.
  await expect(paper).toContainText(/先后记作“<”，正确的是.{4,6}(?:[A-D]\.\w+<\w+<\w+){4}知识点/)
})

test('the tabs of the list of all papers show different papers; those that failed to load can be reloaded', async ({ app, page }) => {
  await openPapersOf(app, '英语同步')
  const list = await app.open(`${LIST}?isAll=1`)
  await expect(button(list, '答卷报告').first()).toBeVisible()
  await list.getByRole('tab', { name: '英语端课程' }).click()
  await expect(button(list, '答卷报告')).toHaveCount(0)
  await expect(button(list, '试卷解析').first()).toBeVisible()

  await page.route('**/getAllSchedule', (route) => route.abort(), { times: 1 })
  await list.getByRole('tab', { name: '学生端课程' }).click()
  await expect(app.toast('获取强化训练失败')).toBeVisible()
  // The papers of the other tab must not remain under the tab that failed to load.
  await expect(list.getByRole('article')).toHaveCount(0)
  await list.getByRole('button', { name: '点击重试' }).click()
  await expect(button(list, '答卷报告').first()).toBeVisible()
})
