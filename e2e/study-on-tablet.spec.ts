import type { Locator } from '@playwright/test'
import { expect, test, type App } from './app'
import { DICTATION, LessonOnScreen } from './study'
import { demoVisitor, prepareVisit } from './visit'

/*
 * Lengths are relative to the screen's width, so a tablet has the least room in height. Each test is named after what must still be visible
 * there without scrolling.
 */
test.use({ viewport: { width: 768, height: 1024 } })

const visit = async (app: App, route: string) => app.open(await prepareVisit(route, await demoVisitor(app)))
const expectWhole = (part: Locator) => expect(part).toBeInViewport({ ratio: 0.99 })

test('all meanings of a word', async ({ app }) => {
  const lesson = new LessonOnScreen(await visit(app, 'pkg-study/analysis/index'))
  await expect(lesson.screen.getByRole('button', { name: '点击跟读' })).toBeVisible()
  await lesson.step('选义').click()
  await expectWhole(lesson.screen.locator('.choice').last())
})

test('the question of a dictation, above its keyboard', async ({ app }) => {
  const dictation = await visit(app, DICTATION)
  const keyboard = dictation.getByRole('group', { name: '键盘' })
  await expectWhole(keyboard)
  await expectWhole(dictation.getByText('记忆时长'))
  const submit = (await dictation.getByRole('button', { name: '提交' }).boundingBox())!
  expect(submit.y + submit.height).toBeLessThan((await keyboard.boundingBox())!.y)
})

test('all blocks of a sentence', async ({ app }) => {
  const builder = await visit(app, 'pkg-study/sentence-builder/index')
  await expectWhole(builder.getByRole('group', { name: '单词块' }))
})
