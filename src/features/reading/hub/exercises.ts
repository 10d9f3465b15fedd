/*
 * Builds the buttons for an article's exercises and the addresses they open. A falsy `gradeType`
 * leaves out the first and the last exercise, so two remain instead of four.
 */
import { EXERCISE_PICTURES } from '../pictures'
import type { Article } from '../useArticle'

/** Returns the exercises of an article, in the order of their buttons. */
export function exercisesOf({ gradeType, sentenceTranslate }: Article, articleId: string) {
  const id = encodeURIComponent(articleId)
  const quiz = (mode: string) => `/pkg-study/reading-comprehension/index?mode=${mode}&id=${id}`
  // `Number` is needed because a saved "0" is a non-empty string and would count as true. The
  // comparison page takes the id as `ids`, the other one as `id`.
  const translation = Number(sentenceTranslate) ? `/ai-reading/comparison?ids=${id}` : `/ai-reading/article-translation?id=${id}`
  return [
    ...(gradeType ? [{ name: '文章翻译', picture: EXERCISE_PICTURES.translation, url: translation }] : []),
    { name: '阅读练习', picture: EXERCISE_PICTURES.readingQuiz, url: quiz('readingQuestions') },
    { name: '分句朗读', picture: EXERCISE_PICTURES.followReading, url: `/ai-reading/branch-reading?id=${id}` },
    ...(gradeType ? [{ name: '句型分析', picture: EXERCISE_PICTURES.sentenceQuiz, url: quiz('sentenceQuestions') }] : []),
  ]
}

export const keyWordUrl = (id: string, word: string) => `/ai-reading/example?id=${encodeURIComponent(id)}&word=${encodeURIComponent(word)}`
