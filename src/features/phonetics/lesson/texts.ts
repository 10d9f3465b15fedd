/** Returns the letter groups that spell a sound: "<p>ee | see</p><p>ea | sea</p>" → ["ee", "ea"]. */
export function extractRelationWords(relationWord: unknown) {
  if (typeof relationWord !== 'string') return []
  return [...relationWord.matchAll(/<p>(.*?)\|/g)].map(([, letters]) => letters!.replace(/<[^>]*>/g, '').trim()).filter(Boolean)
}

/** Splits a word into parts, and marks those that match a pattern: with "ea", "sea" → "s" and "ea" (marked). The first match counts. */
export function highlightWord(name: string, patterns: string[]) {
  const runs: { text: string; marked: boolean }[] = []
  for (let index = 0; index < name.length;) {
    const pattern = patterns.find((letters) => letters && name.startsWith(letters, index))
    const text = pattern ?? name[index]!
    const last = runs.at(-1)
    if (last?.marked === !!pattern) last.text += text
    else runs.push({ text, marked: !!pattern })
    index += text.length
  }
  return runs
}

/** Splits the text of a memory aid: "微笑：/iː/" → "微笑： " and "/iː/". */
export function memoryOf(paraphrase: string) {
  const [scene, sound = ''] = paraphrase.split('：')
  return { scene: `${scene}： `, sound }
}
