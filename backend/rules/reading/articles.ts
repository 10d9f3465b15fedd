/*
 * Turns stored articles into the records that the app shows. Lists get a short summary; an opened
 * article also gets its questions, the timing of each sentence within one joined recording, and
 * the parent's own translations. The full record builds on the summary, so both show the same
 * titles and cover.
 */
import type { AiArticleSummary, AiReadingArticle, AiReadingQuestion } from '@/api/aiReading'
import { articleById, articles, countWords, sentencesOf, textOf, type Article, type Question } from '../../content/articles'
import { clipOf } from '../../media/clips'
import { joinedRecordingOf } from '../../media/joined'
import { articleCoverOf } from '../../media/pictures/article-covers'
import { Refusal } from '../../refusal'
import type { Parent } from '../../state'
import { bookOf } from '../progress'
import { isTranslated, translationOf } from './translations'

/**
 * Takes an id of any type, as it comes from a request, and refuses instead of returning undefined,
 * so callers needn't check the result.
 */
export function articleOf(id: unknown) {
  const article = articleById(Number(id))
  if (!article) throw new Refusal('没有找到这篇文章')
  return article
}

const summaryOf = (article: Article): AiArticleSummary => ({
  id: article.id,
  coverImage: articleCoverOf(article),
  englishTitle: article.englishTitle,
  title: article.title,
  difficulty: article.difficulty,
})

/** Returns the articles of a book or a unit; without either id, all articles. */
export const articlesIn = ({ bookId, unitId }: { bookId?: unknown; unitId?: unknown }) =>
  articles.filter(({ unit }) => (!bookId || unit.bookId === Number(bookId)) && (!unitId || unit.id === Number(unitId))).map(summaryOf)

/**
 * Numbers options from 1, the same count that a question's `answer` and the stored choices use.
 */
export const optionsOf = ({ options }: Question) => options.map((content, index) => ({ order: index + 1, content }))

/**
 * Exactly the option whose order equals `answer` is marked: with answer 2 of four options,
 * `isCorrect` is 0, 1, 0, 0.
 */
const questionRecord = (question: Question): AiReadingQuestion => ({
  id: question.id,
  title: question.title,
  options: optionsOf(question).map((option) => ({ ...option, isCorrect: Number(option.order === question.answer) })),
  answerOrder: question.answer,
  parse: question.explanation,
})

/** Returns an article with its questions, and with the parent's translations. */
export function articleRecord(parent: Parent, article: Article): AiReadingArticle {
  // This flat list fixes the order of the recording, so the time slot of a sentence has the same
  // index as the sentence. The lookups below use `indexOf`, which compares by identity: the
  // paragraphs must hold the very same sentence objects.
  const sentences = sentencesOf(article)
  const { path, text, timeSlots } = joinedRecordingOf(sentences.map(({ english }) => english))
  // Generates the recording in the background, before the app asks for it: a long text takes seconds.
  void clipOf({ kind: 'joined', content: text })
  // Paragraphs have no id of their own, so one is derived: the second paragraph of article 12 gets
  // 1202. A 101st paragraph would get 1301, the id of the first one in article 13.
  const paragraphs = article.paragraphs.map((paragraph, index) => ({
    id: article.id * 100 + index + 1,
    sentences: paragraph.map((sentence) => ({
      id: sentence.id,
      aiReadingId: article.id,
      englishContent: sentence.english,
      chineseContent: sentence.chinese,
      englishStartTime: timeSlots[sentences.indexOf(sentence)]!.start,
      englishEndTime: timeSlots[sentences.indexOf(sentence)]!.end,
      analysis: { remark: sentence.analysis },
      ...translationOf(parent, sentence),
    })),
  }))
  // `sentenceTranslate` becomes 1 only when every sentence has a submitted translation; a typed
  // draft isn't enough.
  return {
    ...summaryOf(article),
    bookId: article.unit.bookId,
    bookName: bookOf(article.unit.bookId).name,
    unitName: article.unit.name,
    englishAudio: path,
    wordCount: countWords(textOf(article)),
    gradeType: article.gradeType,
    sentenceTranslate: Number(isTranslated(parent, article)),
    wordList: article.words.map(({ name }) => name),
    paragraphs,
    readingQuestions: article.readingQuestions.map(questionRecord),
    sentenceQuestions: article.sentenceQuestions.map(questionRecord),
  }
}
