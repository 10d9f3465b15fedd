/*
 * Builds one fixed list of reviews when the module loads, and serves it whole, as a short preview
 * or as a count. Pictures and stars aren't stored in the reviews: callers derive them from the id
 * and the rating.
 */
import { getOssDataUrl, getOssImageUrl } from '@/http/hosts'

/* Sample reviews. The app makes them up, the same ones for every course. Each list of them needs a `SampleTag`. */

export interface CourseGoodsRemark {
  id: number
  phone: string
  remark: string
  rating: number
  /** "3天前" */
  createTime: string
}

const COURSE_GOODS_REMARK_TOTAL = 227
const COURSE_GOODS_REMARK_PREVIEW_SIZE = 3

const REMARK_TEMPLATES = [
  '课程内容很丰富，老师讲得清楚，孩子一听就懂。',
  '知识点拆得很细，例子也贴近生活，孩子听得津津有味。',
  '一节课内容满满，重点难点都讲得明明白白。',
  '上了一个多月，孩子的进步看得见，已经续费了。',
  '正式课和体验课一样认真，质量一点没打折扣。',
  '一对一很有针对性，孩子哪里薄弱就补哪里。',
  '上课时间安排灵活，有问题客服也回复得很快。',
  '教材版本和学校一致，回家正好巩固课上学的。',
  '老师特别有耐心，孩子没听懂就换个方法再讲一遍。',
  '价格比线下机构实惠不少，还省去了接送的时间。',
  '每次课后都有练习和反馈，家长心里很有数。',
  '本来只想试听一节，孩子很喜欢，当天就报名了。',
  '数学应用题终于有思路了，这次测验进步不小。',
  '英语发音纠正得很仔细，孩子现在敢大声读了。',
  '物理概念讲得很形象，孩子说受力分析不难了。',
  '化学方程式有了记忆方法，做题比以前快多了。',
  '语文阅读会抓重点了，写作文也不再没话说。',
  '每节课都有回放，考前复习再看一遍很方便。',
  '学习计划安排得很清晰，每个阶段都有小目标。',
  '已经是第二次购买了，这回给家里老二也报上了。',
]

const PHONE_POOL = [
  ...['139*******8', '158*******8', '137*******8', '186*******6', '135*******2', '177*******1'],
  ...['150*******9', '188*******3', '136*******7', '159*******0', '182*******5', '133*******4'],
]

const TIME_LABELS = ['刚刚', '5分钟前', '20分钟前', '1小时前', '3小时前', '昨天', '2天前', '3天前', '1周前', '2周前', '1个月前']

/**
 * Wraps around at the end of the pool. The pools hold 12 phones, 20 texts and 11 times, so the
 * same three come together again only after 660 reviews, more than the list has.
 */
const pickInTurn = (pool: string[], index: number) => pool[index % pool.length]!

const buildRemarkList = (): CourseGoodsRemark[] =>
  Array.from({ length: COURSE_GOODS_REMARK_TOTAL }, (_, index) => ({
    id: index + 1,
    phone: pickInTurn(PHONE_POOL, index),
    remark: pickInTurn(REMARK_TEMPLATES, index),
    rating: index % 7 ? 5 : 4,
    createTime: pickInTurn(TIME_LABELS, index),
  }))

/**
 * Callers share this array and its objects, and the preview copies only the array, so a changed
 * review would change everywhere.
 */
const ALL_REMARKS: readonly CourseGoodsRemark[] = buildRemarkList()

export const getCourseGoodsRemarkList = () => ALL_REMARKS
export const getCourseGoodsRemarkPreview = () => ALL_REMARKS.slice(0, COURSE_GOODS_REMARK_PREVIEW_SIZE)
export const getCourseGoodsRemarkCount = () => COURSE_GOODS_REMARK_TOTAL

const REMARK_AVATAR_COUNT = 16
const REMARK_AVATAR_BASE = getOssDataUrl('data/front-end-assets/parents/static/imgs/default-avatars')
const REMARK_DEFAULT_AVATAR_URL = getOssImageUrl('images/default-avatar.png')
const REMARK_DEFAULT_AVATAR_IDS = [2, 7, 13, 21, 29, 38, 47, 56, 68, 79, 91, 104, 117, 131, 146, 162, 178, 195, 211, 224]

/**
 * Turns fractions into whole ids, and text, zero or negative numbers into 1: 3.9 becomes 3.
 */
const safeId = (id: unknown) => Math.max(Math.floor(Number(id)) || 0, 1)

function resolveRemarkAvatarIndex(id: unknown) {
  const number = safeId(id)
  return number <= REMARK_AVATAR_COUNT ? number : ((number * 7 + 3) % REMARK_AVATAR_COUNT) + 1
}

/**
 * The list of default ids comes first, so 2, 7 and 13 never get a numbered picture although they
 * are below 16.
 */
export const getCourseGoodsRemarkAvatarUrl = (id: unknown) =>
  REMARK_DEFAULT_AVATAR_IDS.includes(safeId(id))
    ? REMARK_DEFAULT_AVATAR_URL
    : `${REMARK_AVATAR_BASE}/avatar (${resolveRemarkAvatarIndex(id)}).jpg`

/**
 * Limits the count before `repeat`, which throws on a negative one. 3.5 rounds to four filled
 * stars and one empty star.
 */
export const formatRemarkStars = (rating: number) => '★'.repeat(Math.min(Math.max(Math.round(rating), 1), 5)).padEnd(5, '☆')
