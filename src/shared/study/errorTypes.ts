/** Bytes; a picture of just this size is taken. */
export const MAX_PICTURE = 1024 * 1024

const WORD = 1
const SENTENCE = 2
const ARTICLE = 4

/** Code, text, and the kinds of item in which such an error can be. */
const TYPES: [code: string, text: string, kinds: number[]][] = [
  ['1', '释义错误', [WORD]],
  ['2', '拼写错误', [WORD]],
  ['3', '音标错误', [WORD]],
  ['4', '音频错误', [WORD, ARTICLE]],
  ['5', '图片错误', [WORD, ARTICLE]],
  ['6', '例句错误', [WORD]],
  ['7', '答案错误', [SENTENCE, ARTICLE]],
  ['8', '解析错误', [SENTENCE, ARTICLE]],
  ['10', '文章内容错误', [ARTICLE]],
  ['9', '其他', [WORD, SENTENCE, ARTICLE]],
]

/** The errors that can be reported of a word, a sentence or an article. */
export const errorTypes = (kind: number) => TYPES.filter(([, , kinds]) => kinds.includes(kind)).map(([code, text]) => ({ code, text }))
