import type { WordMeaning } from '@/api/wordGroupRecord'

/** All meanings in one run, behind the part of speech of the first; a meaning that begins with it does not have it twice. */
export function meaningsOf(meanings?: Pick<WordMeaning, 'wordSex' | 'paraphrase'>[] | null) {
  const run = (meanings ?? []).map(({ paraphrase }) => paraphrase).join(' ')
  const partOfSpeech = meanings?.[0]?.wordSex ?? ''
  return run.startsWith(partOfSpeech) ? run : `${partOfSpeech} ${run}`
}
