/**
 * Inserts the number of a question, or the letter of an option, at the beginning of the first paragraph. Without a paragraph, inserts it
 * before the first picture, or else at the very beginning.
 */
export function injectQuestionNumber(html: string | null | undefined, number?: number | string | null, sign = '.') {
  if (number == null || number === '') return html ?? ''
  const label = `${number}${sign}`
  if (!html) return label

  const text = html.replaceAll('$or$', '或')
  const paragraph = /<p\w*(\s[^>]*)?>/i.exec(text)
  const index = paragraph ? paragraph.index + paragraph[0].length : Math.max(0, text.search(/<img/i))
  return (text.slice(0, index) + label + text.slice(index)).replaceAll('\n', '<br>')
}
