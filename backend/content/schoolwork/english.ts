/*
 * Turns word lists into question plans for the English classes. Textbook words are grouped by unit
 * and phonics words by lesson, both in the same shape, so planOf can make a chapter with one point
 * from each topic. The lists are built while the module loads, so a missing book or word stops the
 * loading rather than a later question. The questions themselves are made only when a pattern is
 * called with a number.
 */
import { bookById, categories, senseOf, type Book, type Word } from '../index'
import { blanks, choice, composite, GAP, judgment, point, type BookPlan } from './questions'

/** The words for each topic of a lesson. */
type WordsByTopic = Record<string, Word[]>

/**
 * Drops the number from a unit's name, so "Unit 3 My family" becomes the topic "My family". Two
 * units with the same remaining name would merge into one entry, with the words of the later.
 */
const unitWords = ({ units }: Book): WordsByTopic =>
  Object.fromEntries(units.map(({ name, groups }) => [name.replace(/^Unit \d+\s*/, ''), groups.flatMap(({ words }) => words)]))

/** The textbooks of the English classes, by the first grade that uses them. */
export const textbooks = Object.entries({ 1: 4120, 3: 4101, 4: 4103, 5: 4105, 6: 4107, 7: 4110 }).map(([firstGrade, id]) => {
  // The grades are integer keys, which Object.entries returns in ascending order. The search for a
  // grade's book relies on this, as it takes the last one that has begun: grade 2 gets 4120 and
  // grade 8 gets 4110.
  const book = bookById(id)!
  return { bookId: id, editionName: book.editionName, firstGrade: Number(firstGrade), words: unitWords(book) }
})

const vocabulary = categories.flatMap(({ words }) => words)

function wordsNamed(names: string) {
  return names.split(' ').map((name) => {
    const word = vocabulary.find((known) => known.name === name)
    if (!word) throw new Error(`The phonics book names "${name}", which is in no word list.`)
    return word
  })
}

export const phonicsWords: WordsByTopic = {
  字母的声音: wordsNamed('apple book cat dog egg'),
  '短元音 a': wordsNamed('hat cap map hand sad'),
  '短元音 e': wordsNamed('pen red leg ten bed'),
  '短元音 i': wordsNamed('pig six milk pink fish'),
  '短元音 o': wordsNamed('fox ox hot doll socks'),
  '短元音 u': wordsNamed('sun bus duck puppy funny'),
  '不发音的 e': wordsNamed('cake kite nose five bike'),
  'sh 与 ch': wordsNamed('ship shoe chick cherry child'),
  'th 与 wh': wordsNamed('three mouth tooth white whale'),
  'ee 与 ea': wordsNamed('sheep green peach cheese tea'),
  'ai 与 ay': wordsNamed('rain train rainbow crayon snail'),
  拼读绘本: wordsNamed('moon star boat goat snow'),
}

/**
 * Needs at least four words. Indexes wrap around, so with five words number 4 gets the wrong
 * answers 0, 1 and 2; with three words, the right answer would be among the wrong ones.
 */
function pointAbout(words: Word[]) {
  const wordAt = (index: number) => words[index % words.length]!
  const othersThan = (index: number) => [1, 2, 3].map((step) => wordAt(index + step))
  const meaningOf = ({ name, paraphrase }: Word) => `${name}：${paraphrase}`
  // The order of the patterns is part of the question ids. The last pattern takes no parameter,
  // which questionOf recognizes by its length of 0 and then uses the same id for each n.
  return point(
    2,
    (n) => {
      const others = othersThan(n).map(({ name }) => name)
      return choice(`“${senseOf(wordAt(n))}”用英语说是${GAP}。`, wordAt(n).name, others, meaningOf(wordAt(n)))
    },
    (n) => {
      const { name } = wordAt(n + 1)
      const title = `根据意思写单词：${name[0]}______（${senseOf(wordAt(n + 1))}）`
      return blanks(title, name, name.slice(0, -1), `${name} 的拼写是 ${[...name.replaceAll(' ', '')].join('-')}。`)
    },
    (n) => {
      // Odd numbers pair the word with its own meaning, so the statement is true; even numbers
      // take the next word's meaning. With five words, n = 1 uses word 3 alone, and n = 2 gives
      // word 4 the meaning of word 0.
      const [word, other] = [wordAt(n + 2), wordAt(n + 3)]
      const translations = othersThan(n + 2).map(({ exampleTranslation }) => exampleTranslation)
      return composite(
        `读句子，完成小题：<b>${word.example}</b>`,
        choice(`这句话的意思是${GAP}。`, word.exampleTranslation, translations, `${word.example} ${word.exampleTranslation}`),
        judgment(`${word.name} 的意思是“${senseOf(n % 2 ? word : other)}”。`, n % 2 === 1, `${meaningOf(word)}；${meaningOf(other)}`),
      )
    },
    () => {
      // Sorts a copy made by map, so the topic's words keep their order. From hat, cap, map the
      // right answer is cap<hat<map, and the others are three different wrong orders. The sort
      // goes by character codes, which puts capitals before small letters.
      const [first, second, third] = words.map(({ name }) => name).slice(0, 3).sort()
      const others = [`${first}<${third}<${second}`, `${second}<${first}<${third}`, `${third}<${second}<${first}`]
      const right = `${first}<${second}<${third}`
      return choice(`把词典里的先后记作“<”，正确的是${GAP}。`, right, others, `按字母顺序，${right}。`)
    },
  )
}

/** Returns a plan in which each topic is a chapter with one point. */
export const planOf = (topics: WordsByTopic): BookPlan =>
  Object.fromEntries(Object.entries(topics).map(([topic, words]) => [topic, { [topic]: pointAbout(words) }]))
