import type { PaperQuestion, PaperQuestionGroup, WrongQuestionRequest } from '@/api/papers'

export type TypeNames = Record<number, string>

export const MATHEMATICS_TYPES: TypeNames = { 1: '单选题', 2: '多选题', 3: '判断题', 4: '填空题', 5: '简答题', 7: '应用题', 8: '单选题组' }
export const ENGLISH_TYPES: TypeNames = { 1: '单选', 2: '阅读理解', 5: '完形填空', 7: '填空', 8: '听力综合', 9: '听力', 10: '作文' }

const NUMERALS = '一二三四五六七八九十'

export const groupTitle = ({ typeId, list }: PaperQuestionGroup, index: number, names: TypeNames) =>
  `${NUMERALS[index] ?? index + 1}、${names[typeId] ?? '其他'} (共${list.length}题)`

/** Copies the type of a group to its questions without a type: an answer sheet may state it only once for the group. */
export const withGroupTypes = (groups?: PaperQuestionGroup[]) =>
  (groups ?? []).map((group) => ({
    ...group,
    list: group.list.map((question) => ({ ...question, typeId: question.typeId || group.typeId })),
  }))

/** Adds `max-width:100%` to the style of an image tag, unless the style already limits the width. */
function fitImage(tag: string) {
  const withStyle = /^<img(.*?)\sstyle\s*=\s*(["'])(.*?)\2(.*)>$/is.exec(tag)
  if (!withStyle) return tag.replace(/(\s*\/)?>$/, (_, slash?: string) => ` style='max-width:100%'${slash ? ' />' : '>'}`)
  const [, before = '', quote, style = '', rest] = withStyle
  if (/max-width\s*:/i.test(style)) return tag
  const fitted = [style.trim(), 'max-width:100%'].filter(Boolean).join('; ')
  return `${['<img', before.trim(), 'style='].filter(Boolean).join(' ')}${quote}${fitted}${quote}${rest}>`
}

export const fitImages = (html: string) => html.replace(/<img\b[^>]*>/gi, fitImage)

/** Returns a copy of the groups in which no picture is wider than the screen. Throws if a group has no list of questions. */
export function initData(groups: PaperQuestionGroup[]): PaperQuestionGroup[] {
  if (groups.some(({ list }) => !Array.isArray(list))) throw new Error('a group without questions')
  return JSON.parse(JSON.stringify(groups), (_, value: unknown) => (typeof value === 'string' ? fitImages(value) : value))
}

/** Returns the first `count` questions of a paper, by group. */
export function firstQuestions(groups: PaperQuestionGroup[], count: number) {
  let remaining = count
  return groups.flatMap((group) => {
    if (remaining <= 0) return []
    const questions = group.list.slice(0, remaining)
    remaining -= questions.length
    return { group, questions }
  })
}

/** The choices in the dialog, with the values of `importantLevel` and `wrongReason` in the request. */
export interface WrongTags {
  importantLv: number
  reason: string
}

/** Returns undefined if the student, the book or the question is unknown. */
export function wrongQuestionRequest(question: PaperQuestion, tags: WrongTags, studentId: number, bookId?: number) {
  if (!studentId || !bookId || !(question.questionId > 0)) return
  return {
    studentId,
    bookId,
    source: 4,
    importantLevel: tags.importantLv,
    wrongReason: tags.reason,
    questionId: question.questionId,
    typeId: Number(question.typeId),
    sonQuestionIds: (question.sonQuestionList ?? []).map(({ questionId }) => questionId),
  } satisfies WrongQuestionRequest
}
