/** The colours of a question, for its style sheet and for the pictures within formulas. */
export const INK = { text: '#5f5f5f', right: '#3bb617', wrong: '#f9413a' }

/** Gives the roots and arrows in a row of answers the colour of their item, else that of the row. */
export const inkPictures = (html: string, rowInk: string) =>
  html
    .split(/(?=<span class="answer-item)/)
    .map((item) => {
      const mark = /^<span class="answer-item answer-item-([01])\b/.exec(item)?.[1]
      const ink = mark ? (mark === '1' ? INK.right : INK.wrong) : rowInk
      return item.replaceAll(encodeURIComponent(INK.text), encodeURIComponent(ink))
    })
    .join('')
