/* The classes of the courses that parents buy, and the school books that they use. */

export interface ClassBook {
  bookId: number
  subjectName: string
  editionName: string
  gradeName: string
  /** 0: a school subject, whose reports are about points of knowledge; 1: English, whose reports are about words and sentences. */
  clientType: 0 | 1
  /** 1: an arts subject. */
  category: 0 | 1
}

export interface CourseClass {
  classId: number
  name: string
  /** The variants of courses that are taught in this class: a formal course and, for some, its trial lesson. */
  variantIds: number[]
  book: ClassBook
  teacherId: number
  teacherName: string
  /** Days from the payment to the first lesson. The other lessons follow weekly. */
  daysToFirstLesson: number
  /** Different for each class, so that a child's lessons never overlap. */
  startHour: number
  /** The topics of its lessons, one after the other. In other grades than the third, `classInGrade` may replace them. */
  topics: string[]
}

type Kind = Pick<ClassBook, 'clientType' | 'category'> & Partial<ClassBook>

const book = (bookId: number, subjectName: string, editionName: string, kind: Kind): ClassBook => ({
  bookId,
  subjectName,
  editionName,
  gradeName: '三年级上册',
  ...kind,
})

export const MATHS_BOOK = book(3101, '小学数学', '彩虹版', { clientType: 0, category: 0 })
export const CHINESE_BOOK = book(3201, '小学语文', '彩虹版', { clientType: 0, category: 1 })
export const ENGLISH_BOOK = book(4101, '小学英语', '彩虹版', { clientType: 1, category: 0 })
export const PHONICS_BOOK = book(2070, '小学英语', '自然拼读', { clientType: 1, category: 0, gradeName: '全一册' })
export const POEMS_BOOK = book(3301, '小学语文', '古诗文', { clientType: 0, category: 1, gradeName: '全一册' })

const topics = (list: string) => list.split('，')
const ARITHMETIC = topics('巧算，万以内的加法，万以内的减法，多位数乘一位数，除法与余数，分数加减法，综合练习')
const TEXTBOOK = topics('Pets at home，I like fruit，My family，Colours around us，In my schoolbag，On the farm，Time to eat，Count with me')

export const classes: CourseClass[] = [
  {
    ...{ classId: 501, name: '数学同步', variantIds: [31], book: MATHS_BOOK, teacherId: 801, teacherName: '王老师' },
    ...{ daysToFirstLesson: 2, startHour: 19 },
    topics: topics('时、分、秒，万以内的加法，万以内的减法，长度与质量，倍的认识，多位数乘一位数，除法与余数，长方形和正方形，周长，认识分数，分数加减法，期末复习'),
  },
  {
    ...{ classId: 502, name: '数学思维', variantIds: [32, 12], book: MATHS_BOOK, teacherId: 802, teacherName: '赵老师' },
    ...{ daysToFirstLesson: 5, startHour: 10 },
    topics: topics('巧算，找规律，和差问题，和倍问题，植树问题，年龄问题，鸡兔同笼，分数巧算，行程问题，综合练习'),
  },
  {
    ...{ classId: 503, name: '语文读写', variantIds: [41, 13], book: CHINESE_BOOK, teacherId: 803, teacherName: '沈老师' },
    ...{ daysToFirstLesson: 3, startHour: 18 },
    topics: topics('多音字，近义词与反义词，成语积累，标点符号，比喻与拟人，修改病句，古诗诵读，概括段意，童话阅读，写景作文，写人作文，期末复习'),
  },
  {
    ...{ classId: 504, name: '英语同步', variantIds: [21, 11], book: ENGLISH_BOOK, teacherId: 804, teacherName: '陈老师' },
    ...{ daysToFirstLesson: 4, startHour: 17 },
    topics: TEXTBOOK,
  },
  {
    ...{ classId: 505, name: '自然拼读', variantIds: [101, 51], book: PHONICS_BOOK, teacherId: 805, teacherName: '何老师' },
    ...{ daysToFirstLesson: 6, startHour: 15 },
    topics: topics('字母的声音，短元音 a，短元音 e，短元音 i，短元音 o，短元音 u，不发音的 e，sh 与 ch，th 与 wh，ee 与 ea，ai 与 ay，拼读绘本'),
  },
  {
    ...{ classId: 506, name: '英语小班', variantIds: [22], book: ENGLISH_BOOK, teacherId: 806, teacherName: '许老师' },
    ...{ daysToFirstLesson: 5, startHour: 16 },
    topics: TEXTBOOK,
  },
  {
    ...{ classId: 507, name: '英语口语', variantIds: [71], book: ENGLISH_BOOK, teacherId: 807, teacherName: '孙老师' },
    ...{ daysToFirstLesson: 3, startHour: 20 },
    topics: topics('My family，Time to eat，I like fruit，Pets at home，Count with me，Colours around us，In my schoolbag，On the farm'),
  },
  {
    ...{ classId: 508, name: '数学计算', variantIds: [81], book: MATHS_BOOK, teacherId: 808, teacherName: '周老师' },
    ...{ daysToFirstLesson: 4, startHour: 14 },
    topics: ARITHMETIC,
  },
  {
    ...{ classId: 509, name: '计算小班', variantIds: [82], book: MATHS_BOOK, teacherId: 809, teacherName: '吴老师' },
    ...{ daysToFirstLesson: 6, startHour: 11 },
    topics: ARITHMETIC,
  },
  {
    ...{ classId: 510, name: '古诗文', variantIds: [91], book: POEMS_BOOK, teacherId: 810, teacherName: '郑老师' },
    ...{ daysToFirstLesson: 5, startHour: 9 },
    topics: topics('李白，杜甫，王维，白居易，孟浩然，苏轼'),
  },
]

export const classOfVariant = (variantId: number) => classes.find(({ variantIds }) => variantIds.includes(variantId))
