import type { Article, Question } from '../../content/articles'
import { printPdf } from '../../media/pdf'
import { bookOf } from '../progress'

/** Points that five questions take: a set begins on the page that holds it whole. */
const SET_HEIGHT = 280

const letterOf = (order: number) => String.fromCharCode(64 + order)

/** The article and its questions to work on paper; the answers have a page of their own, for the parent. */
export function printWorksheet(article: Article) {
  const sets: [name: string, questions: Question[]][] = [['阅读练习', article.readingQuestions]]
  if (article.gradeType) sets.push(['句型分析', article.sentenceQuestions])

  return printPdf(article.englishTitle, (paper) => {
    paper.title(article.englishTitle, `${article.title} · ${bookOf(article.unit.bookId).name} · ${article.unit.name}`)
    for (const sentences of article.paragraphs) paper.paragraph(sentences.map(({ english }) => english).join(' '), { size: 13, gap: 8 })
    paper.heading('重点词汇')
    paper.paragraph(article.words.map(({ name, paraphrase }) => `${name}  ${paraphrase}`).join('　　'))

    for (const [name, questions] of sets) {
      paper.keepTogether(SET_HEIGHT)
      paper.heading(name)
      questions.forEach(({ title, options }, place) => {
        paper.keepTogether(60)
        paper.paragraph(`（　　）${place + 1}. ${title}`, { gap: 2 })
        paper.paragraph(options.map((option, index) => `${letterOf(index + 1)}. ${option}`).join('　　'), { indent: 44, gap: 10 })
      })
    }

    paper.newPage()
    paper.title('答案与解析', article.englishTitle)
    for (const [name, questions] of sets) {
      paper.heading(name)
      questions.forEach(({ answer, explanation }, index) => paper.paragraph(`${index + 1}. ${letterOf(answer)}　${explanation}`))
    }
    paper.heading('参考译文')
    for (const sentences of article.paragraphs) paper.paragraph(sentences.map(({ chinese }) => chinese).join(''))
  })
}
