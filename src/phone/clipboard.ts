/** Marks the text and copies it as the user would do it. */
function copyMarked(text: string) {
  const field = document.createElement('textarea')
  field.value = text
  document.body.append(field)
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  if (!copied) throw new Error('复制失败')
}

/** Browsers hide the clipboard from plain http addresses, and some refuse it when the tap is a while ago. */
export async function copyText(text: string) {
  try {
    await navigator.clipboard.writeText(text)
  } catch {
    copyMarked(text)
  }
}
