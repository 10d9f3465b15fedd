/*
 * Turns the words of a group into the records that a lesson shows: spelling, sounds, meanings to
 * choose from, picture and memory aid. `sessionOf` collects the words of the group's unit and book
 * and hands them to `wordRecord`, which takes the wrong meanings from them. The lookup by name is
 * built once, when the module loads, and serves both the memory aids and as a last supply of wrong
 * meanings.
 */
import type { WordGroupSession, WordPronunciation } from '@/api/wordGroupRecord'
import { shuffle } from '@/shared/study/shuffle'
import { bookById, categories, chunksOf, groupsOf, type Word, type WordGroup } from '../content'
import { pictureOf } from '../media/pictures/content'
import { audioOf, chunkAudioOf, type Accent } from '../media/speech'

const OPTION_COUNT = 4
const ACCENTS: Accent[] = [1, 2]

/**
 * If a name occurs in several categories, the last of these words is the one kept.
 */
const wordsByName = new Map(categories.flatMap(({ words }) => words).map((word) => [word.name, word]))

/** Returns the longest known word inside a longer one as a memory aid: "water" in "watermelon". */
function memoryAidsOf(word: Word) {
  const parts = chunksOf(word)
  // Joins each run of neighbouring chunks: a, b, c give a, ab, abc, b, bc, c. A known word that
  // starts or ends inside a chunk is therefore not found.
  const known = parts
    .flatMap((_, start) => parts.slice(start).map((_, count) => parts.slice(start, start + count + 1).join('')))
    .filter((part) => part.length > 2 && part !== word.name && wordsByName.has(part))
  // The sort is stable, so of two equally long words the one that starts earlier wins.
  const longest = known.sort((one, other) => other.length - one.length)[0]
  return longest
    ? [{ splitType: 2, splitExplain: '单词里藏着你认识的单词', splitText: `${longest} ${wordsByName.get(longest)!.paraphrase}` }]
    : []
}

/**
 * Gives the positions, counted from 0, as a text: "happy" becomes "1,4". A "y" counts except as
 * the first letter, so "yellow" also gives "1,4".
 */
const vowelsOf = (name: string) =>
  [...name.toLowerCase()].flatMap((letter, index) => ('aeiou'.includes(letter) || (letter === 'y' && index > 0) ? [index] : [])).join(',')

/** Returns the words of the same category, in random order. */
const wordsLike = (word: Word) => shuffle(categories.find(({ words }) => words.includes(word))?.words ?? [])

/** Returns all that is taught about a word. The wrong meanings to choose from are those of the first `distractors`. */
export function wordRecord(word: Word, distractors = wordsLike(word)): WordPronunciation {
  const chunkAudio = (accent: Accent) => chunksOf(word).map((_, index) => ({ audioPath: chunkAudioOf(word, index, accent) }))
  // A set keeps the order of insertion and drops repeated meanings. So the distractors are used
  // first, and the other words only fill up when those are too few.
  const others = new Set([...distractors, ...wordsByName.values()].map(({ paraphrase }) => paraphrase))
  // Another word may have the same meaning. Without this, the right answer could also appear among
  // the wrong ones.
  others.delete(word.paraphrase)
  const choices = [
    { paraphrase: word.paraphrase, flag: 1 },
    ...[...others].slice(0, OPTION_COUNT - 1).map((paraphrase) => ({ paraphrase, flag: 0 })),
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
    wordSplitMemoryVOList: memoryAidsOf(word),
  }
}

export const unitOf = ({ bookId, unitId }: WordGroup) => bookById(bookId)!.units.find(({ id }) => id === unitId)!

/**
 * A missing `reviewId`, or 0, leaves the field out altogether.
 */
export function sessionOf(group: WordGroup, isFinish: boolean, reviewId?: number): WordGroupSession {
  // Wrong meanings come from the same unit first, shuffled anew for each word, and then from the
  // rest of the book in its own order.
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
