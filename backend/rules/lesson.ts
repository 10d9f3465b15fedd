import type { WordGroupSession, WordPronunciation } from '@/api/wordGroupRecord'
import { shuffle } from '@/shared/study/shuffle'
import { bookById, categories, chunksOf, groupsOf, type Word, type WordGroup } from '../content'
import { pictureOf } from '../media/pictures/content'
import { audioOf, chunkAudioOf, type Accent } from '../media/speech'

const CHOICES = 4
const ACCENTS: Accent[] = [1, 2]

const wordsByName = new Map(categories.flatMap(({ words }) => words).map((word) => [word.name, word]))

/** A longer word is easy to keep when a known one hides in it: "water" in "watermelon". */
function familiarParts(word: Word) {
  const parts = chunksOf(word)
  const known = parts
    .flatMap((_, start) => parts.slice(start).map((_, count) => parts.slice(start, start + count + 1).join('')))
    .filter((part) => part.length > 2 && part !== word.name && wordsByName.has(part))
  const longest = known.sort((one, other) => other.length - one.length)[0]
  return longest
    ? [{ splitType: 2, splitExplain: '单词里藏着你认识的单词', splitText: `${longest} ${wordsByName.get(longest)!.paraphrase}` }]
    : []
}

const vowelsOf = (name: string) =>
  [...name.toLowerCase()].flatMap((letter, index) => ('aeiou'.includes(letter) || (letter === 'y' && index > 0) ? [index] : [])).join(',')

/** Words of the same kind, in a random order. */
const relativesOf = (word: Word) => shuffle(categories.find(({ words }) => words.includes(word))?.words ?? [])

/** All that is taught about a word. Its wrong meanings come from `neighbours`, nearest first. */
export function wordRecord(word: Word, neighbours = relativesOf(word)): WordPronunciation {
  const chunkAudio = (accent: Accent) => chunksOf(word).map((_, index) => ({ audioPath: chunkAudioOf(word, index, accent) }))
  const others = new Set([...neighbours, ...wordsByName.values()].map(({ paraphrase }) => paraphrase))
  others.delete(word.paraphrase)
  const choices = [
    { paraphrase: word.paraphrase, flag: 1 },
    ...[...others].slice(0, CHOICES - 1).map((paraphrase) => ({ paraphrase, flag: 0 })),
  ]
  const picture = pictureOf(word)
  return {
    id: word.id,
    wordId: word.id,
    wid: word.id,
    name: word.name,
    wordSplit: word.chunks,
    vowelIndex: vowelsOf(word.name),
    phoneticBritish: word.british,
    phoneticAmerican: word.american,
    phoneticBritishSplit: word.britishChunks,
    phoneticAmericanSplit: word.americanChunks,
    wordAudioVoList: ACCENTS.map((type) => ({ type, url: audioOf(word.name, type) })),
    wordBritishSplitAudioVOList: chunkAudio(1),
    wordAmericanSplitAudioVOList: chunkAudio(2),
    wordParaphraseVoList: [{ paraphrase: word.paraphrase }],
    paraphraseVoList: shuffle(choices),
    wordExampleVoList: [{ exampleName: word.example, translate: word.exampleTranslation, audioUrl: audioOf(word.example) }],
    wordPictureVoList: [{ url: picture }],
    iconicMemoryImage: picture,
    iconicMemoryText: `${word.name}，${word.paraphrase}`,
    iconicMemoryAudio: audioOf(word.name),
    wordSplitMemoryVOList: familiarParts(word),
  }
}

export const unitOf = ({ bookId, unitId }: WordGroup) => bookById(bookId)!.units.find(({ id }) => id === unitId)!

/** A group's words, ready to be studied. */
export function sessionOf(group: WordGroup, isFinish: boolean, reviewId?: number): WordGroupSession {
  const unitWords = unitOf(group).groups.flatMap(({ words }) => words)
  const bookWords = groupsOf(bookById(group.bookId)!).flatMap(({ words }) => words)
  return {
    bookId: group.bookId,
    unitId: group.unitId,
    groupId: group.id,
    unitName: unitOf(group).name,
    isFinish: Number(isFinish),
    ...(reviewId && { reviewId }),
    wordPronunciationVoList: group.words.map((word) => wordRecord(word, [...shuffle(unitWords), ...bookWords])),
  }
}
