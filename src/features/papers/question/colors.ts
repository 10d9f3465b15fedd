/** The text colours of a question and its answers. */
export const QUESTION_COLORS = { text: '#5f5f5f', right: '#3bb617', wrong: '#f9413a' }

/**
 * Gives the roots and arrows in a row of answers the colour of the text around them: that of their answer, or else `rowColor`. They are
 * pictures, so CSS can't colour them. The typesetter draws them in `QUESTION_COLORS.text`.
 */
export const colorPictures = (html: string, rowColor: string) =>
  html
    .split(/(?=<span class="answer-item)/)
    .map((item) => {
      const grade = /^<span class="answer-item answer-item-([01])\b/.exec(item)?.[1]
      const color = grade ? (grade === '1' ? QUESTION_COLORS.right : QUESTION_COLORS.wrong) : rowColor
      return item.replaceAll(encodeURIComponent(QUESTION_COLORS.text), encodeURIComponent(color))
    })
    .join('')
