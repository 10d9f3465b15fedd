/*
 * Describes the pages of the app as `Route` records and names the one it starts with. Two helpers
 * from one factory fill in the defaults and differ in who draws the top bar; an entry's own
 * options are spread last, so they win over both the helper's values and the common defaults.
 * `start` hands the list to `startPages`, and in production also to `warmUp`, which loads linked
 * pages ahead of time. Only the home page is imported statically; the other entries hold a
 * function with a dynamic `import()`, so listing a page here doesn't download it.
 */
import HomePage from '@/features/daily/home/HomePage.vue'
import type { Route } from '@/phone/routes'

/**
 * Takes the place of an empty title, because the factory uses `||` and not `??`. The home page,
 * for example, passes '' and gets 'Lumetta'.
 */
const APP_NAME = 'Lumetta'
/**
 * Must equal the path of an entry in `routes`, character for character. It has no leading slash:
 * `startPages` gets it as it is, and `offerReload` adds the slash for `relaunch`. That fallback
 * counts on this page's code being in the first download, so a different entry page would need a
 * static import as well.
 */
export const ENTRY_PAGE = 'pages/index/index'

/** Returns a function that creates routes with this kind of top bar. */
const route =
  (ownBar: boolean, barColor: string) =>
  (path: string, title: string, options: Partial<Route> & Pick<Route, 'load'>): Route => ({
    path,
    title: title || APP_NAME,
    ownBar,
    barColor,
    titleColor: '#000000',
    background: '#FFFFFF',
    tab: false,
    scrolls: true,
    pullsDown: false,
    shares: false,
    ...options,
  })

/** Creates the route of a page that draws its own top bar. */
const ownBar = route(true, '#f8f8f8')
/** Creates the route of a page above which the phone draws a bar with the title. */
const titled = route(false, '#ffffff')

/**
 * Paths identify pages, titles don't: several entries are called 单词消消乐. `warmUp` uses the open
 * page's path as a key in the build's link table and compares the linked paths as whole strings,
 * and album links spell out `/pkg-extra/original-animation/detail`. A renamed path must therefore
 * change everywhere it is written. The last element is spread from an array that is empty in a
 * normal production build. Vite passes `VITE_WIDGETS` as a string, so any non-empty value adds the
 * page, even `false`.
 */
export const routes: Route[] = [
  ownBar('pages/index/index', '', {
    titleColor: '#ffffff',
    tab: true,
    background: '#60abfc',
    // Part of the app's first download, as nearly every start opens this page.
    load: async () => ({ default: HomePage }),
  }),
  titled('pages/elegance/elegance', '真人伴学', {
    tab: true,
    barColor: '#f8f8f8',
    // Swaps the white bar of `titled` for the grey that `ownBar` has by default. The phone still
    // draws this bar, since being a tab and drawing one's own bar are separate settings. `tab`
    // must be set by hand, as its default is false.
    load: () => import('@/features/showcases/tab/CompanionPage.vue'),
  }),
  ownBar('pages/login/index', '登录', { titleColor: '#ffffff', load: () => import('@/features/login/LoginPage.vue') }),
  ownBar('pages/me/me', '我的', { tab: true, titleColor: '#ffffff', load: () => import('@/features/daily/me/MePage.vue') }),
  ownBar('pages/shop/shopIndex', '学币商城', { tab: true, load: () => import('@/features/shop/mall/MallPage.vue') }),
  titled('pages/webview/index', '详情', { load: () => import('@/features/web-view/WebViewPage.vue') }),
  ownBar('pages/index/pro', '', {
    titleColor: '#ffffff',
    background: '#60abfc',
    // Has the empty title and the colours of the home page, but `tab` stays false and the code is
    // fetched on demand. The blue `#60abfc` is a second copy, so a change to the home page's
    // background doesn't carry over to this entry.
    load: () => import('@/features/daily/home/ProHomePage.vue'),
  }),
  ownBar('pkg-study/analysis/index', '单词学习', { load: () => import('@/features/word-study/lesson/LessonPage.vue') }),
  ownBar('pkg-study/analysis-complete/index', '单词学习', { load: () => import('@/features/word-study/result/ResultPage.vue') }),
  ownBar('pkg-study/cihuitest/ceshi', '词汇量测试', {
    titleColor: '#ffffff',
    // The import path is written out in each entry because the bundler reads it at build time to
    // split off the page's code. A helper that got the whole path as a variable would give the
    // bundler nothing to resolve.
    load: () => import('@/features/practice/vocabulary/VocabularyIntroPage.vue'),
  }),
  titled('pkg-study/cihuitest/ceshia', '词汇量测试', { load: () => import('@/features/practice/vocabulary/VocabularyTestPage.vue') }),
  ownBar('pkg-study/forgetting-curve/index', '21天抗遗忘', { load: () => import('@/features/word-study/review/ReviewListPage.vue') }),
  ownBar('pkg-study/juzilearning/index', '句子学习', { load: () => import('@/features/sentences/map/SentenceMapPage.vue') }),
  ownBar('pkg-study/reading-comprehension/index', 'AI阅读', { load: () => import('@/features/reading/quiz/QuizPage.vue') }),
  ownBar('pkg-study/reading-guide/index', 'AI阅读', { load: () => import('@/features/reading/guide/GuidePage.vue') }),
  ownBar('pkg-study/record/index', '学习记录', { load: () => import('@/features/reports/study-record/StudyRecordPage.vue') }),
  titled('pkg-study/sentence-builder/index', '', {
    barColor: '#f8f8f8',
    // The record holds 'Lumetta' as the title here, not the empty string. Code that reads the
    // title from a route therefore can't tell that none was given.
    load: () => import('@/features/sentences/builder/BuilderPage.vue'),
  }),
  titled('pkg-study/soundxiaoxiaole/lianliankan', '语音消消乐', {
    barColor: '#89c3ff',
    // The colour goes to the bar alone. `background` stays white and `titleColor` black, since
    // neither is derived from `barColor`.
    load: () => import('@/features/practice/sound-game/SoundGamePage.vue'),
  }),
  ownBar('pkg-study/soundxiaoxiaole/xiaoxiaole', '单词消消乐', {
    titleColor: '#ffffff',
    // Carries the same title as `pkg-study/xiaoxiaole/xiaoxiaole` further down but loads another
    // component. Search by path when you change one of them.
    load: () => import('@/features/practice/sound-game/SoundIntroPage.vue'),
  }),
  ownBar('pkg-study/wordlearning/index', '单词学习', { load: () => import('@/features/word-study/level-map/LevelMapPage.vue') }),
  ownBar('pkg-study/wordrecall/index', '单词听写', { load: () => import('@/features/word-study/dictation/DictationPage.vue') }),
  titled('pkg-study/xiaoxiaole/lianliankan', '单词消消乐', {
    barColor: '#527805',
    // The path ends in `lianliankan`, like that of the sound game, and the folder before it
    // decides which game loads. Each game has its own bar colour: `#527805` here, `#89c3ff` there.
    load: () => import('@/features/practice/match-game/MatchGamePage.vue'),
  }),
  ownBar('pkg-study/xiaoxiaole/xiaoxiaole', '单词消消乐', {
    titleColor: '#ffffff',
    load: () => import('@/features/practice/match-game/MatchIntroPage.vue'),
  }),
  ownBar('pkg-study/yueduloder/index', 'AI阅读', { load: () => import('@/features/reading/quiz/QuizResultPage.vue') }),
  titled('pkg-extra/address/edit', '添加地址', { load: () => import('@/features/shop/addresses/AddressEditPage.vue') }),
  titled('pkg-extra/address/index', '地址管理', { load: () => import('@/features/shop/addresses/AddressListPage.vue') }),
  ownBar('pkg-extra/badge/detail', '查看勋章', { load: () => import('@/features/rankings/medals/BadgePage.vue') }),
  ownBar('pkg-extra/badge/index', '我的勋章', { load: () => import('@/features/rankings/medals/MedalWallPage.vue') }),
  ownBar('pkg-extra/bangdan/city-ranking-list', '城市排行榜', { load: () => import('@/features/rankings/boards/CityBoardPage.vue') }),
  titled('pkg-extra/bangdan/city', '我的城市', { load: () => import('@/features/rankings/regions/RegionBindingPage.vue') }),
  ownBar('pkg-extra/bangdan/recommended-leaderboard', '城市排行榜', {
    // Repeated calls are cheap: once an `import()` has succeeded, the module system returns the
    // same module again without a new download. That is why a page can be loaded early by `warmUp`
    // and again on opening.
    load: () => import('@/features/rankings/boards/InvitationBoardPage.vue'),
  }),
  ownBar('pkg-extra/bangdan/word', '单词排行榜', { load: () => import('@/features/rankings/boards/WordBoardPage.vue') }),
  titled('pkg-extra/coin/detail', '学币明细', { pullsDown: true, load: () => import('@/features/shop/coins/CoinLedgerPage.vue') }),
  ownBar('pkg-extra/coin/rule', '学币获取方式', { load: () => import('@/features/shop/coins/CoinRulesPage.vue') }),
  ownBar('pkg-extra/course-goods/detail', '课程详情', {
    shares: true,
    scrolls: false,
    // Turns two defaults round: `shares` from false to true, and `scrolls` from true to false.
    // `pkg-extra/team/index` also switches `scrolls` off; an entry that doesn't mention it gets
    // true.
    load: () => import('@/features/courses/product/ProductPage.vue'),
  }),
  ownBar('pkg-extra/course-goods/invite', '邀请好友', {
    shares: true,
    // Sets `shares` like the product page but keeps `scrolls` at true. The flags don't imply each
    // other, so each one that differs from its default has to be given.
    load: () => import('@/features/courses/invite/CourseInvitePage.vue'),
  }),
  titled('pkg-extra/course-goods/order-submit', '基本信息填写', {
    background: '#f5f5f5',
    // Begins a run of order and student pages with one look: the grey `#f5f5f5` as background
    // under the white bar of `titled`. The grey is repeated in each entry, and again in later
    // groups such as `pkg-extra/my-course/index`, so changing it means editing all of them.
    load: () => import('@/features/courses/trial-form/TrialFormPage.vue'),
  }),
  titled('pkg-extra/course-goods/pay-success', '订单状态', {
    background: '#f5f5f5',
    // The title 订单状态 also belongs to `submit-success` below, which loads `SubmittedPage`. Which of
    // the two outcomes is on screen can be told from the path, not from the title.
    load: () => import('@/features/courses/outcome/PaidPage.vue'),
  }),
  titled('pkg-extra/course-goods/remark-list', '商品评价', {
    background: '#f5f5f5',
    load: () => import('@/features/courses/reviews/ReviewsPage.vue'),
  }),
  titled('pkg-extra/course-goods/student-add', '添加学生', {
    background: '#f5f5f5',
    load: () => import('@/features/courses/students/AddStudentPage.vue'),
  }),
  titled('pkg-extra/course-goods/student-link', '关联学生', {
    background: '#f5f5f5',
    load: () => import('@/features/courses/students/LinkStudentPage.vue'),
  }),
  titled('pkg-extra/course-goods/student-list', '上课学生', {
    background: '#f5f5f5',
    load: () => import('@/features/courses/students/StudentListPage.vue'),
  }),
  titled('pkg-extra/course-goods/submit-success', '订单状态', {
    background: '#f5f5f5',
    load: () => import('@/features/courses/outcome/SubmittedPage.vue'),
  }),
  ownBar('pkg-extra/cuotiji/index', '错题集', { load: () => import('@/features/reading/wrong-questions/WrongQuestionsPage.vue') }),
  ownBar('pkg-extra/elegance/coach-detail', '教练风采展示', { load: () => import('@/features/showcases/detail/ShowcasePage.vue') }),
  ownBar('pkg-extra/elegance/school-detail', '名校风采展示', { load: () => import('@/features/showcases/detail/ShowcasePage.vue') }),
  ownBar('pkg-extra/elegance/student-detail', '学员风采展示', { load: () => import('@/features/showcases/detail/ShowcasePage.vue') }),
  ownBar('pkg-extra/forget-password/index', '忘记密码', { load: () => import('@/features/settings/passwords/ForgottenPasswordPage.vue') }),
  titled('pkg-extra/info/index', '个人信息', { load: () => import('@/features/settings/profile/ProfilePage.vue') }),
  titled('pkg-extra/institution-course/index', '机构课程', {
    background: '#F8FAFB',
    // `#F8FAFB` is a little lighter than the `#f5f5f5` of the entries around it, and the flashcard
    // page `pkg-extra/word-flashcards/study` uses it too. Capitals make no difference in a CSS
    // colour, but they do when strings are compared, so `#FFFFFF` and `#ffffff` in this list are
    // unequal as strings.
    load: () => import('@/features/my-courses/commissions/CommissionsPage.vue'),
  }),
  ownBar('pkg-extra/Introduction/index', '入门须知', { load: () => import('@/features/showcases/guide/GuidePage.vue') }),
  ownBar('pkg-extra/invite/index', '邀请好友', { shares: true, load: () => import('@/features/team/invite/InvitePage.vue') }),
  titled('pkg-extra/my-course/index', '我的课程', {
    background: '#f5f5f5',
    // The next entry, for choosing a student, gives no background and so gets white. An entry
    // takes over nothing from its neighbours, even if their paths begin alike.
    load: () => import('@/features/my-courses/lessons/MyCoursesPage.vue'),
  }),
  titled('pkg-extra/my-course/student-select', '选择同学', { load: () => import('@/features/my-courses/lessons/StudentSelectPage.vue') }),
  titled('pkg-extra/order/course-detail', '订单详情', { load: () => import('@/features/orders/CourseOrderPage.vue') }),
  titled('pkg-extra/order/detail', '订单详情', { load: () => import('@/features/orders/CoinOrderPage.vue') }),
  titled('pkg-extra/order/index', '我的订单', { load: () => import('@/features/orders/OrdersPage.vue') }),
  ownBar('pkg-extra/original-animation/detail', '课程详情', { shares: true, load: () => import('@/features/albums/player/AlbumPage.vue') }),
  ownBar('pkg-extra/original-animation/favorites', '我的收藏', {
    pullsDown: true,
    // `pullsDown` is false unless set. The favourites and the album list both set it, while the
    // album page above leaves it off and sets `shares` instead.
    load: () => import('@/features/albums/list/FavouritesPage.vue'),
  }),
  ownBar('pkg-extra/original-animation/index', '原版动画', {
    pullsDown: true,
    load: () => import('@/features/albums/list/AlbumListPage.vue'),
  }),
  titled('pkg-extra/privacy-policy/index', '隐私政策', { load: () => import('@/features/settings/documents/PrivacyPolicyPage.vue') }),
  ownBar('pkg-extra/reading-camp/index', '阅读陪跑营', { load: () => import('@/features/showcases/camp/ReadingCampPage.vue') }),
  titled('pkg-extra/settings/change-phone', '更换手机号', { load: () => import('@/features/settings/phone/ChangePhonePage.vue') }),
  titled('pkg-extra/settings/debug-log', '网络诊断日志', { load: () => import('@/features/settings/DebugLogPage.vue') }),
  titled('pkg-extra/settings/index', '设置', { load: () => import('@/features/settings/menu/SettingsPage.vue') }),
  titled('pkg-extra/settings/password', '修改密码', { load: () => import('@/features/settings/passwords/LoginPasswordPage.vue') }),
  titled('pkg-extra/settings/pay-password', '支付密码管理', { load: () => import('@/features/settings/passwords/PayPasswordPage.vue') }),
  titled('pkg-extra/settings/realname-authentication', '实名认证', {
    barColor: '#020b57',
    titleColor: '#ffffff',
    background: '#020b57',
    // Bar and background have the same dark blue and look like one surface. The title colour has
    // to change with them: by the usual contrast formula, the default black would reach only about
    // 1.2 to 1 on `#020b57`.
    load: () => import('@/features/settings/real-name/RealNamePage.vue'),
  }),
  titled('pkg-extra/settings/select-bank', '选择银行', {
    background: '#f5f5f5',
    load: () => import('@/features/settings/real-name/BankPickerPage.vue'),
  }),
  titled('pkg-extra/settings/vip-agreement', '会员及代理商服务协议', {
    // The path places this page among the settings, while its component lies in the team folder.
    // The two are independent: if the component moves, only this import changes, but a new path
    // breaks links to the page.
    load: () => import('@/features/team/agreement/AgencyAgreementPage.vue'),
  }),
  titled('pkg-extra/shop/detail', '商品详情', { load: () => import('@/features/shop/goods/GoodsPage.vue') }),
  ownBar('pkg-extra/showcity/index', '点亮城市', { load: () => import('@/features/rankings/map/CityMapPage.vue') }),
  titled('pkg-extra/soundmarks/index', '音标学习', { load: () => import('@/features/phonetics/chart/ChartPage.vue') }),
  ownBar('pkg-extra/task/index', '任务中心', {
    barColor: '#D8ECFF',
    background: '#F5F9FF',
    // Even with `ownBar`, an entry can set `barColor`: being spread later, `#D8ECFF` replaces
    // `#f8f8f8`. Bar and background are two separate shades here, so adjust both if the page gets
    // another colour.
    load: () => import('@/features/daily/tasks/TaskCentrePage.vue'),
  }),
  ownBar('pkg-extra/team/index', '我的团队', { scrolls: false, load: () => import('@/features/team/group/TeamPage.vue') }),
  titled('pkg-extra/team/members', '团队成员', { load: () => import('@/features/team/group/MembersPage.vue') }),
  ownBar('pkg-extra/team/stats', '数据统计', { load: () => import('@/features/team/stats/StatsPage.vue') }),
  titled('pkg-extra/textbook/index', '', { barColor: '#f8f8f8', load: () => import('@/features/word-study/textbook/TextbookPage.vue') }),
  titled('pkg-extra/user-agreement/index', '用户服务协议', { load: () => import('@/features/settings/documents/UserAgreementPage.vue') }),
  ownBar('pkg-extra/wallet/alipay-withdraw', '支付宝提现', { load: () => import('@/features/wallet/withdrawal/AlipayWithdrawalPage.vue') }),
  ownBar('pkg-extra/wallet/bank-withdraw', '银行卡提现', { load: () => import('@/features/wallet/withdrawal/BankWithdrawalPage.vue') }),
  titled('pkg-extra/wallet/index', '我的钱包', { load: () => import('@/features/wallet/home/WalletPage.vue') }),
  titled('pkg-extra/wallet/point-gift', '余额赠送', {
    shares: true,
    barColor: '#020b57',
    titleColor: '#ffffff',
    background: '#020b57',
    // Repeats the three colours of the real-name page, as does the entry for receiving a gift. No
    // constant ties them together, so keep the copies in step.
    load: () => import('@/features/wallet/gifts/GiftPage.vue'),
  }),
  titled('pkg-extra/wallet/point-receive', '余额领取', {
    barColor: '#020b57',
    titleColor: '#ffffff',
    background: '#020b57',
    // Differs from the options of the gift page in `shares`, which stays false here. The page
    // shown after a gift, `point-success`, sets it again.
    load: () => import('@/features/wallet/gifts/ReceivePage.vue'),
  }),
  titled('pkg-extra/wallet/point-success', '兑换成功', { shares: true, load: () => import('@/features/wallet/gifts/GiftMadePage.vue') }),
  titled('pkg-extra/wallet/recharge-record', '充值记录', { load: () => import('@/features/wallet/recharge/RechargeRecordPage.vue') }),
  ownBar('pkg-extra/wallet/wechat-withdraw', '微信提现', { load: () => import('@/features/wallet/withdrawal/WechatWithdrawalPage.vue') }),
  titled('pkg-extra/wallet/withdraw-record', '提现记录', { load: () => import('@/features/wallet/withdrawal/WithdrawalRecordPage.vue') }),
  titled('pkg-extra/word-flashcards/detail', '单词闪卡', {
    barColor: '#E8F0F7',
    background: '#E8F0F7',
    pullsDown: true,
    // With one colour for bar and background, no edge shows between them. The catalogue in the
    // next entry uses the same pair, whereas the search and card pages give only a background and
    // keep the white bar.
    load: () => import('@/features/practice/flashcards/CategoryPage.vue'),
  }),
  titled('pkg-extra/word-flashcards/index', '单词闪卡', {
    barColor: '#E8F0F7',
    background: '#E8F0F7',
    pullsDown: true,
    load: () => import('@/features/practice/flashcards/CataloguePage.vue'),
  }),
  titled('pkg-extra/word-flashcards/search', '搜索', {
    background: '#FAFAFA',
    load: () => import('@/features/practice/flashcards/SearchPage.vue'),
  }),
  titled('pkg-extra/word-flashcards/study', '单词详情', {
    background: '#F8FAFB',
    load: () => import('@/features/practice/flashcards/CardPage.vue'),
  }),
  titled('pkg-extra/yinbiao/amaraca', '美式音标', { load: () => import('@/features/phonetics/chart/AmericanPage.vue') }),
  titled('pkg-extra/yinbiao/eglish', '英式音标', { load: () => import('@/features/phonetics/chart/BritishPage.vue') }),
  ownBar('pkg-extra/learn-situation/pages/index/index', '学情报告', {
    // This path ends in `pages/index/index`, which is the whole path of the home page. Comparing
    // paths by their ending would confuse the two. `warmUp` avoids this, as `includes` on an array
    // compares whole strings.
    load: () => import('@/features/reports/learning/LearningReportPage.vue'),
  }),
  ownBar('dictation/assistant', '单词听写助手', { load: () => import('@/features/dictation/picker/AssistantPage.vue') }),
  ownBar('dictation/speling-complete', '单词听写', { load: () => import('@/features/dictation/result/DictationResultPage.vue') }),
  ownBar('dictation/spelling', '单词听写', { load: () => import('@/features/dictation/player/PlayerPage.vue') }),
  ownBar('monophthong-learning/monophthong-complete', '评分结果', {
    // The path begins with the whole path of the next entry, `monophthong-learning/monophthong`,
    // so a lookup by prefix could find the wrong page.
    load: () => import('@/features/phonetics/result/PhoneticResultPage.vue'),
  }),
  ownBar('monophthong-learning/monophthong', '单元音学习', { load: () => import('@/features/phonetics/lesson/PhoneticLessonPage.vue') }),
  titled('pkg-intensive-training/index', '强化训练', {
    background: '#f5f5f5',
    load: () => import('@/features/papers/list/PaperListPage.vue'),
  }),
  titled('pkg-intensive-training/paper-detail', '', {
    barColor: '#f8f8f8',
    // The list page above has a grey background and a white bar; this page and the two after it
    // have it the other way round. The empty titles of all three become 'Lumetta', so they don't
    // tell the pages apart.
    load: () => import('@/features/papers/analysis/PaperPage.vue'),
  }),
  titled('pkg-intensive-training/paper-english-detail', '', {
    barColor: '#f8f8f8',
    load: () => import('@/features/papers/analysis/EnglishPaperPage.vue'),
  }),
  titled('pkg-intensive-training/paper-report', '', {
    barColor: '#f8f8f8',
    // An entry doesn't handle failures itself: if the download fails, the promise rejects and the
    // caller has to deal with it. `start` registers `offerReload` for pages that can't be opened.
    load: () => import('@/features/papers/report/PaperReportPage.vue'),
  }),
  ownBar('check-calendar/index', '打卡日历', { titleColor: '#ffffff', load: () => import('@/features/daily/calendar/CalendarPage.vue') }),
  titled('ai-reading/article-translation', '文章翻译', { load: () => import('@/features/reading/translation/TranslationPage.vue') }),
  titled('ai-reading/article', '阅读', { load: () => import('@/features/reading/article/ArticlePage.vue') }),
  titled('ai-reading/branch-reading', '分句朗读', { load: () => import('@/features/reading/follow/FollowReadingPage.vue') }),
  titled('ai-reading/comparison', '翻译对比', { load: () => import('@/features/reading/translation/ComparisonPage.vue') }),
  ownBar('ai-reading/example', '单词解析', { load: () => import('@/features/reading/key-word/KeyWordPage.vue') }),
  titled('ai-reading/index', '阅读', { load: () => import('@/features/reading/guide/ArticleListPage.vue') }),
  titled('ai-reading/introduction', '阅读简介', { load: () => import('@/features/reading/hub/HubPage.vue') }),
  ownBar('pk/index', '单词pk', { load: () => import('@/features/battle/home/BattleHomePage.vue') }),
  ownBar('pk/match', '单词pk', { load: () => import('@/features/battle/match/MatchPage.vue') }),
  ownBar('pk/rank', '排行榜', { load: () => import('@/features/battle/ranking/RankingPage.vue') }),
  ownBar('pk/result', '单词PK', { load: () => import('@/features/battle/result/BattleResultPage.vue') }),
  titled('pk/notebook', '生词本', { load: () => import('@/features/battle/notebook/NotebookPage.vue') }),
  ownBar('pk/game', '单词PK', { load: () => import('@/features/battle/contest/ContestPage.vue') }),
  ownBar('pk/record', '战绩', { load: () => import('@/features/battle/season/SeasonPage.vue') }),
  ownBar('unit-test/index', '单元测试', { load: () => import('@/features/unit-test/picker/UnitTestPickerPage.vue') }),
  titled('unit-test/test', '单元测试', { load: () => import('@/features/unit-test/run/TestPage.vue') }),
  titled('unit-test/record', '测试记录', { load: () => import('@/features/unit-test/records/RecordsPage.vue') }),
  ownBar('unit-test/report', '单元测试报告', { load: () => import('@/features/unit-test/report/ReportPage.vue') }),
  ownBar('unit-test/word-list', '单词表', { load: () => import('@/features/unit-test/word-list/WordListPage.vue') }),
  ownBar('trial-class/index', '极速体验课', { load: () => import('@/features/trial/picker/TrialPickerPage.vue') }),
  titled('trial-class/test', '单词学习', { load: () => import('@/features/trial/study/TrialStudyPage.vue') }),
  titled('trial-class/record', '测试记录', { load: () => import('@/features/trial/records/ChallengeRecordsPage.vue') }),
  ownBar('trial-class/challenge', '极速挑战', { load: () => import('@/features/trial/challenge/ChallengePage.vue') }),
  titled('trial-class/detail', '答题详情', { load: () => import('@/features/trial/result/PaperDetailPage.vue') }),
  ownBar('trial-class/result', '测试成绩', { load: () => import('@/features/trial/result/TrialResultPage.vue') }),
  // Shows the shared controls in all their states. Only in development and in the build for the browser tests.
  ...(import.meta.env.DEV || import.meta.env.VITE_WIDGETS
    ? [titled('widgets', '控件', { load: () => import('@/features/widgets/WidgetsPage.vue') })]
    : []),
]
