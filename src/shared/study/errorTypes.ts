/** In bytes. */
export const MAX_PICTURE_SIZE = 1024 * 1024

/* Kinds of items for which an error can be reported. */
const WORD = 1
const SENTENCE = 2
const ARTICLE = 4

/** `kinds`: the kinds of items that can have this error. */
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

/** Returns the errors that can be reported for a word (1), a sentence (2) or an article (4). */
export const errorTypesOf = (kind: number) => TYPES.filter(([, , kinds]) => kinds.includes(kind)).map(([code, text]) => ({ code, text }))
