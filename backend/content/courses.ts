/* The courses on sale. Prices are cents for a class hour. */

export interface Variant {
  /**
   * Unique across all courses, because classOfVariant in classes.ts searches by this number alone
   * and takes the first class that lists it. It is the course's id followed by the variant's
   * position: 22 is the second variant of course 2, and 101 the first of course 10. A new variant
   * needs an entry in a class's variantIds, or the search returns undefined.
   */
  id: number
  subjectId: number
  subjectName: string
  /** 0 primary, 1 junior high. */
  educationStage: number
  /** 0 one-to-one, 1 one-to-many. */
  courseType: 0 | 1
  /**
   * Whole cents, so that sums stay exact. With 128_00 and a minimum of 4 hours, the smallest order
   * costs 4 × 12800 = 51200 cents, that is 512.00.
   */
  cents: number
  /**
   * Lower than the ordinary price in each variant of the list. Both prices are plain numbers, so
   * the compiler doesn't notice if they are swapped.
   */
  memberCents: number
  /** The minimum of class hours in an order. */
  minHours: number
}

export interface Course {
  id: number
  /**
   * The id of an entry in courseCategories. The courses of category 1 are exactly those with type
   * 0, so the two fields have to change together.
   */
  categoryId: number
  /** 0 a trial lesson, 1 formal lessons. */
  type: 0 | 1
  title: string
  details: string
  sales: number
  /**
   * Set for course 6 alone. Such a course stays in the list, so code that goes through the courses
   * gets it too and has to look at this flag. Its variant 61 belongs to no class.
   */
  offSale?: boolean
  /**
   * The variants of a course may differ in subject, as in the trial course 1 with one for each of
   * three subjects, or in the size of the group, as in course 2.
   */
  variants: Variant[]
  /** `headline`, `slogan` and `strengths` are written on the course's pictures. */
  headline: string
  slogan: string
  strengths: [heading: string, text: string][]
}

/**
 * Ids come from positions and begin with 1, while sort begins with 0. Courses refer to the ids as
 * plain numbers, so a name inserted in the middle would move courses to another category: add
 * names at the end.
 */
export const courseCategories = ['体验课', '英语', '数学', '语文'].map((name, index) => ({ id: index + 1, name, status: 1, sort: index }))

const ENGLISH = { subjectId: 401, subjectName: '小学英语', educationStage: 0 }
const MATHS = { subjectId: 402, subjectName: '小学数学', educationStage: 0 }
const CHINESE = { subjectId: 403, subjectName: '小学语文', educationStage: 0 }
const JUNIOR_ENGLISH = { subjectId: 102, subjectName: '初中英语', educationStage: 1 }

/**
 * Without a type annotation, these constants keep the literal types 0 and 1, which the courseType
 * parameter demands. Declared as number, they would not compile.
 */
const ONE_TO_ONE = 0
const SMALL_GROUP = 1

/**
 * Trial lessons leave out minHours and so can be ordered as a single hour; each formal variant
 * passes its own minimum, from 2 to 10.
 */
const variant = (id: number, subject: typeof ENGLISH, courseType: 0 | 1, cents: number, memberCents: number, minHours = 1): Variant => ({
  id,
  ...subject,
  ...{ courseType, cents, memberCents, minHours },
})

export const courses: Course[] = [
  {
    ...{ id: 1, categoryId: 1, type: 0, sales: 12860, title: '真人一对一体验课 · 含学情测评' },
    details: '老师先测后教，用一节课找到孩子的薄弱点，课后送上学情报告和学习建议。语文、数学、英语任选一科，在家就能上课。',
    variants: [variant(11, ENGLISH, ONE_TO_ONE, 29_90, 19_90), variant(12, MATHS, ONE_TO_ONE, 29_90, 19_90), variant(13, CHINESE, ONE_TO_ONE, 29_90, 19_90)],
    headline: '一对一体验课',
    slogan: '一节课，读懂孩子的学习',
    strengths: [
      ['先测后教', '十分钟小测，找准薄弱点'],
      ['专属老师', '按年级和教材为孩子匹配'],
      ['学情报告', '课后给出下一步学习建议'],
    ],
  },
  {
    ...{ id: 2, categoryId: 2, type: 1, sales: 3420, title: '小学英语同步伴学 · 跟着课本学' },
    details: '紧跟学校进度，每周一课：老师带着读准单词、说熟句型，课后在 Lumetta 里闯关巩固。每课时 60 分钟，可看回放。',
    variants: [variant(21, ENGLISH, ONE_TO_ONE, 128_00, 108_00, 4), variant(22, ENGLISH, SMALL_GROUP, 68_00, 58_00, 8)],
    headline: '英语同步伴学',
    slogan: '跟着课本学，开口更自信',
    strengths: [
      ['同步课本', '学校讲到哪，就学到哪'],
      ['逐词纠音', '每个单词都听孩子读一遍'],
      ['课后闯关', '当天所学，当天巩固'],
    ],
  },
  {
    ...{ id: 3, categoryId: 3, type: 1, sales: 2180, title: '小学数学思维课 · 从会算到会想' },
    details: '一对一夯实课内基础，小班课拓展解题思路。每节课配有专项练习，错题由老师逐题讲清。每课时 60 分钟，可看回放。',
    variants: [variant(31, MATHS, ONE_TO_ONE, 138_00, 118_00, 4), variant(32, MATHS, SMALL_GROUP, 75_00, 62_50, 8)],
    headline: '数学思维课',
    slogan: '从会算，到会想',
    strengths: [
      ['画图讲题', '把抽象的数量关系画出来'],
      ['专项练习', '每课一练，难度循序渐进'],
      ['错题精讲', '弄懂一道，学会一类'],
    ],
  },
  {
    ...{ id: 4, categoryId: 4, type: 1, sales: 860, title: '小学语文读写课 · 读得懂，写得出' },
    details: '从字词、古诗到阅读和习作，老师陪孩子一篇一篇读、一句一句改。每课时 60 分钟，可看回放。',
    variants: [variant(41, CHINESE, ONE_TO_ONE, 128_00, 108_00, 2)],
    headline: '语文读写课',
    slogan: '读得懂，写得出',
    strengths: [
      ['精读好文', '学会概括，读出言外之意'],
      ['字词积累', '成语古诗，在故事里记牢'],
      ['习作面批', '老师陪着一句一句改'],
    ],
  },
  {
    ...{ id: 5, categoryId: 1, type: 0, sales: 5310, title: '自然拼读小班体验课 · 见词能读' },
    details: '四人小班，在儿歌和游戏里认识字母的声音，一节课就能拼出第一组单词。适合一至三年级的孩子。',
    variants: [variant(51, ENGLISH, SMALL_GROUP, 9_90, 6_60)],
    headline: '自然拼读体验课',
    slogan: '见词能读，听音能写',
    strengths: [
      ['四人小班', '每个孩子都有机会开口'],
      ['边玩边学', '儿歌和游戏里记住发音'],
      ['当堂见效', '下课就能拼出新单词'],
    ],
  },
  {
    ...{ id: 6, categoryId: 2, type: 1, sales: 640, offSale: true, title: '小升初英语衔接营' },
    details: '假期里补齐音标和语法，轻松迈进初一。',
    variants: [variant(61, JUNIOR_ENGLISH, SMALL_GROUP, 88_00, 78_00, 10)],
    headline: '小升初衔接营',
    slogan: '轻松迈进初一',
    strengths: [
      ['音标过关', '四十八个音标逐个读准'],
      ['语法入门', '理清三种基本时态'],
      ['词汇先行', '提前熟悉初一核心词'],
    ],
  },
  {
    ...{ id: 7, categoryId: 2, type: 1, sales: 1270, title: '少儿英语口语小班 · 开口说整句' },
    details: '四人小班，每节课一个生活话题：先听懂，再跟读，最后两人一组演一演。适合二至六年级的孩子。每课时 60 分钟，可看回放。',
    variants: [variant(71, ENGLISH, SMALL_GROUP, 72_00, 62_00, 8)],
    headline: '英语口语小班',
    slogan: '敢开口，说整句',
    strengths: [
      ['话题情景', '点餐、问路，学了就能用'],
      ['轮流开口', '每个孩子每节课都上台'],
      ['发音反馈', '课后收到老师的语音点评'],
    ],
  },
  {
    ...{ id: 8, categoryId: 3, type: 1, sales: 990, title: '小学数学计算课 · 算得准，算得快' },
    details: '从口算到简便运算，老师先找出总在哪一步出错，再用短练习一点点改掉。每课时 60 分钟，可看回放。',
    variants: [variant(81, MATHS, ONE_TO_ONE, 118_00, 98_00, 4), variant(82, MATHS, SMALL_GROUP, 62_00, 52_00, 8)],
    headline: '数学计算课',
    slogan: '算得准，才算得快',
    strengths: [
      ['找准错因', '看草稿，找到出错的那一步'],
      ['巧算方法', '凑整、拆分，算式变简单'],
      ['每日五题', '短练习，长久见效'],
    ],
  },
  {
    ...{ id: 9, categoryId: 4, type: 1, sales: 730, title: '古诗文小班课 · 在故事里背古诗' },
    details: '四人小班，每节课一位诗人、两首诗：听故事、看画面、说诗意，下课就能背。每课时 60 分钟，可看回放。',
    variants: [variant(91, CHINESE, SMALL_GROUP, 58_00, 48_00, 6)],
    headline: '古诗文小班课',
    slogan: '听懂故事，记住诗句',
    strengths: [
      ['诗人故事', '知道为什么写，才记得住'],
      ['看图说诗', '把诗句变成一幅画'],
      ['当堂背诵', '一节课，记牢两首诗'],
    ],
  },
  {
    ...{ id: 10, categoryId: 2, type: 1, sales: 1860, title: '自然拼读小班课 · 听音能写' },
    details: '四人小班，每节课一组字母和它们的声音：先听辨，再拼读，最后自己写出来。适合一至三年级的孩子。每课时 60 分钟，可看回放。',
    variants: [variant(101, ENGLISH, SMALL_GROUP, 65_00, 55_00, 8)],
    headline: '自然拼读小班',
    slogan: '见词能读，听音能写',
    strengths: [
      ['循序渐进', '从单个字母到整本绘本'],
      ['边玩边学', '儿歌和游戏里记住发音'],
      ['随学随写', '听到声音，就能写出单词'],
    ],
  },
]
