import { today } from '../backend/rules/ledger'
import { expect, test } from './app'

/* Opens every tile of the two home pages and every row of the me tab, as a parent and as a guest. */

const HOME = 'pages/index/index'
const ME = 'pages/me/me'

const ON_BOTH_HOMES = {
  切换教材: 'pkg-extra/textbook/index',
  单词学习: 'pkg-study/wordlearning/index',
  句子学习: 'pkg-study/juzilearning/index',
  任务中心: 'pkg-extra/task/index',
  '21天抗遗忘': 'pkg-study/forgetting-curve/index',
  词汇量测试: 'pkg-study/cihuitest/ceshi',
  单词听写助手: 'dictation/assistant',
  AI阅读: 'pkg-study/reading-guide/index',
  单词排行榜: 'pkg-extra/bangdan/word',
  打卡日历: 'check-calendar/index',
  音标学习: 'pkg-extra/soundmarks/index',
  原版动画: 'pkg-extra/original-animation/index',
}

const ENTRANCES = {
  [HOME]: { ...ON_BOTH_HOMES, 更多练习: 'pages/index/pro' },
  'pages/index/pro': { ...ON_BOTH_HOMES, 单词闪卡: 'pkg-extra/word-flashcards/index', 单词PK: 'pk/index' },
  [ME]: {
    个人资料: 'pkg-extra/info/index',
    学习记录: 'pkg-study/record/index',
    我的订单: 'pkg-extra/order/index',
    我的钱包: 'pkg-extra/wallet/index',
    邀请好友: 'pkg-extra/invite/index',
    我的徽章: 'pkg-extra/badge/index',
    我的课程: 'pkg-extra/my-course/index',
    机构课程: 'pkg-extra/institution-course/index',
    入门须知: 'pkg-extra/Introduction/index',
    点亮城市: 'pkg-extra/showcity/index',
    推荐排行: 'pkg-extra/bangdan/recommended-leaderboard',
    设置: 'pkg-extra/settings/index',
  },
}

/** The back arrow of these pages opens the home tab, even if they were opened from another page. */
const BACK_TO_HOME = ['单词学习', '句子学习', '21天抗遗忘', '原版动画', '单词PK']

for (const [start, entrances] of Object.entries(ENTRANCES)) {
  test(`every entrance of ${start} opens its page, and the back arrow returns`, async ({ app }) => {
    test.slow()
    await app.signIn({ demo: true, signIns: [today()] })
    const from = await app.open(start)
    for (const [name, route] of Object.entries(entrances)) {
      await test.step(name, async () => {
        await from.getByRole('button', { name }).click()
        if (name === '单词PK') await app.layer.getByRole('button', { name: '开启新赛季' }).click()
        await app.page(route).getByRole('button', { name: '返回', exact: true }).click()
        if (BACK_TO_HOME.includes(name) && start !== HOME) {
          await expect(app.page(HOME)).toBeVisible()
          await app.open(start)
        }
        await expect(from).toBeVisible()
      })
    }
  })
}

/** Pages that a guest can open without signing in, with a text that they contain. */
const GUEST_TEXTS: Record<string, string> = {
  单词学习: '开启新挑战',
  句子学习: '请先选择书本',
  任务中心: '请先登录后查看任务中心',
  词汇量测试: '开始评测',
  单词闪卡: '宠物和农场',
  入门须知: '选择课程进行学习',
  设置: '用户协议',
}
/** Rows of the me tab that send a guest to the login page without a page to return to. */
const LOGIN_WITHOUT_REDIRECT = ['个人资料', '我的课程', '机构课程']

// The first home page is left out: all its tiles are on the second one, too.
for (const start of ['pages/index/pro', ME] as const) {
  test(`every entrance of ${start} shows a guest its page or the login page`, async ({ app, page }) => {
    test.setTimeout(240_000)
    for (const [name, route] of Object.entries(ENTRANCES[start])) {
      await test.step(name, async () => {
        await (await app.open(start)).getByRole('button', { name }).click()
        const text = GUEST_TEXTS[name]
        const redirect = LOGIN_WITHOUT_REDIRECT.includes(name) ? '' : `?redirect=${encodeURIComponent(`/${route}`)}`
        if (text) await expect(page.getByText(text).first()).toBeVisible()
        else await expect(page).toHaveURL(`/#/pages/login/index${redirect}`)
        await page.goto('about:blank')
      })
    }
  })
}
