/** Copies the text by selecting it in a temporary field. */
function copyMarked(text: string) {
  const field = document.createElement('textarea')
  field.value = text
  document.body.append(field)
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  if (!copied) throw new Error('复制失败')
}

/** Copies the text. Browsers have no `navigator.clipboard` on http pages, and some refuse it a while after the last tap. */
export async function copyText(text: string) {
  try {
    await navigator.clipboard.writeText(text)
  } catch {
    copyMarked(text)
  }
}
