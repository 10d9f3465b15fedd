/*
 * Lays out an article as a printable worksheet: the text, its key words and the questions, then a
 * new page with answers, explanations and the Chinese text. Both parts walk through the same list
 * of question sets, so their headings and numbers match.
 */
import type { Article, Question } from '../../content/articles'
import { createPdfResponse } from '../../media/pdf'
import { bookOf } from '../progress'

/** The height of five questions, in points. */
const SET_HEIGHT = 280

/**
 * Character 65 is "A", so order 1 gives A and order 3 gives C.
 */
const letterOf = (order: number) => String.fromCharCode(64 + order)

/** Returns a PDF of the article and its questions. The answers are on a separate page, for the parents. */
export function printWorksheet(article: Article) {
  const sets: [name: string, questions: Question[]][] = [['阅读练习', article.readingQuestions]]
  // Sentence questions are printed only for articles with a `gradeType`; without one, the
  // worksheet has a single set.
  if (article.gradeType) sets.push(['句型分析', article.sentenceQuestions])

  return createPdfResponse(article.englishTitle, (paper) => {
    paper.title(article.englishTitle, `${article.title} · ${bookOf(article.unit.bookId).name} · ${article.unit.name}`)
    for (const sentences of article.paragraphs) paper.paragraph(sentences.map(({ english }) => english).join(' '), { size: 13, gap: 8 })
    paper.heading('重点词汇')
    paper.paragraph(article.words.map(({ name, paraphrase }) => `${name}  ${paraphrase}`).join('　　'))

    for (const [name, questions] of sets) {
      // Room is requested before the heading is drawn, so that the heading stays with its
      // questions. The smaller request in the loop does the same for a question and its options.
      paper.ensureRoom(SET_HEIGHT)
      paper.heading(name)
      questions.forEach(({ title, options }, questionIndex) => {
        paper.ensureRoom(60)
        paper.paragraph(`（　　）${questionIndex + 1}. ${title}`, { gap: 2 })
        paper.paragraph(options.map((option, index) => `${letterOf(index + 1)}. ${option}`).join('　　'), { indent: 44, gap: 10 })
      })
    }

    paper.newPage()
    paper.title('答案与解析', article.englishTitle)
    for (const [name, questions] of sets) {
      paper.heading(name)
      // `answer` already counts from 1, unlike the index of an option above, so it is passed on
      // without adding 1.
      questions.forEach(({ answer, explanation }, index) => paper.paragraph(`${index + 1}. ${letterOf(answer)}　${explanation}`))
    }
    paper.heading('参考译文')
    // Chinese sentences are joined without a space, unlike the English ones.
    for (const sentences of article.paragraphs) paper.paragraph(sentences.map(({ chinese }) => chinese).join(''))
  })
}
