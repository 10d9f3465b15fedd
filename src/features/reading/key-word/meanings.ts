import type { WordMeaning } from '@/api/wordGroupRecord'

/** Joins the meanings to one text that begins with the first one's part of speech: "n. 雨 雨水". */
export function meaningsOf(meanings?: Pick<WordMeaning, 'wordSex' | 'paraphrase'>[] | null) {
  const text = (meanings ?? []).map(({ paraphrase }) => paraphrase).join(' ')
  const partOfSpeech = meanings?.[0]?.wordSex ?? ''
  return text.startsWith(partOfSpeech) ? text : `${partOfSpeech} ${text}`
}
