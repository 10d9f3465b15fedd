/** The letter groups that spell a sound: what stands before the "|" of each paragraph. */
export function extractRelationWords(relationWord: unknown) {
  if (typeof relationWord !== 'string') return []
  return [...relationWord.matchAll(/<p>(.*?)\|/g)].map(([, letters]) => letters!.replace(/<[^>]*>/g, '').trim()).filter(Boolean)
}

/** A word in runs, its letter groups marked. Where several begin at one place, the first of the list counts. */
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

/** What to think of, and the sound that it makes. */
export function memoryOf(paraphrase: string) {
  const [scene, sound = ''] = paraphrase.split('：')
  return { scene: `${scene}： `, sound }
}
