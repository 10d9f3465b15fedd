/*
 * Opens the reading pages with fixed ids of demo articles. Only the last visit needs the server:
 * it asks for the article's names and stores a finished run in the app before its page opens.
 */
import type { AiReadingArticle } from '../../src/api/aiReading'
import type { Visits } from '../visit'

/** An article that the demo child has translated. */
const TRANSLATED = 41020011
/** An article that the demo child has not translated. */
const id = 41010011

export const visits: Visits = {
  'ai-reading/index': () => ({ bookId: 4102, unitId: 4102001 }),
  'ai-reading/introduction': () => ({ id: TRANSLATED }),
  'ai-reading/article-translation': () => ({ id }),
  'ai-reading/comparison': () => ({ ids: TRANSLATED }),
  'pkg-study/reading-comprehension/index': () => ({ id, mode: 'readingQuestions' }),
  'pkg-study/yueduloder/index': async ({ app, ask }) => {
    const { bookName, unitName } = await ask<AiReadingArticle>(`/aiReading/getAiQuestion?id=${id}`)
    // One wrong answer among five. Both lists of the stored run share this array, so they agree.
    const answers = [1, 0, 1, 1, 1].map((isCorrect) => ({ isCorrect }))
    await app.store({
      donereade: { id, bookName, unitName, useTime: 125, isfristtruenub: true, aiQuestionDTOList: answers, questionsData: answers },
    })
    return { mode: 'sentenceQuestions', wrongQuestion: 0, text: '句型分析' }
  },
}
