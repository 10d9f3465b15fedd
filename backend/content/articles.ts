import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { bookById, categories, type Unit, type Word } from '.'

/*
 * Each file of `articles/` is an article. "4101-01-1.txt" is the first one for unit 1 of the textbook 4101.
 *
 *   # English title | 中文标题
 *   difficulty: 1                 1 to 5
 *   gradeType: 1                  0 leaves out the translation and the sentence quiz
 *   cover: room | cat, dog        one of SCENES | one to three drawings, the main one first
 *   words: cat, dog, fish, bird   key words; the text contains each in exactly this form
 *
 *   ## Text
 *   A sentence. | Its translation | An analysis of its parts
 *                                 an empty line begins a new paragraph
 *   ## Reading questions
 *   A question?
 *   - a wrong option
 *   + the right option
 *   > the explanation
 *                                 an empty line begins the next question
 *   ## Sentence questions
 *   written like the reading questions
 *
 * Ids follow from the file's name and the positions in it. Saved translations and mistakes refer to these ids, so add sentences and
 * questions only at the end.
 */
const FOLDER = join(import.meta.dirname, 'articles')

export const SCENES = ['room', 'meadow', 'town', 'sea', 'snow', 'night'] as const

export interface Sentence {
  id: number
  english: string
  chinese: string
  /** Explains the parts of the sentence. */
  analysis: string
}

export interface Question {
  id: number
  title: string
  options: string[]
  /** Position of the right option, beginning with 1. */
  answer: number
  explanation: string
}

export interface Article {
  id: number
  unit: Unit
  englishTitle: string
  title: string
  difficulty: number
  gradeType: number
  cover: { scene: (typeof SCENES)[number]; drawings: string[] }
  words: Word[]
  paragraphs: Sentence[][]
  readingQuestions: Question[]
  sentenceQuestions: Question[]
}

const wordsByName = new Map(categories.flatMap(({ words }) => words).map((word) => [word.name, word]))

const splitTrimmed = (text: string, separator: string) => text.split(separator).map((field) => field.trim())

/** Splits a text at its empty lines, and each of these blocks into its lines. */
const blocksOf = (text = '') =>
  text
    .trim()
    .split(/\n\s*\n/)
    .map((block) => splitTrimmed(block, '\n'))

function fail(fault: string): never {
  throw new Error(fault)
}

function readParagraphs(text: string | undefined, lastId: number) {
  return blocksOf(text).map((lines) =>
    lines.map((line): Sentence => {
      const [english = '', chinese = '', analysis = '', more] = splitTrimmed(line, '|')
      if (!english || !chinese || !analysis || more) fail(`"${line}" is not "sentence | translation | parts"`)
      return { id: ++lastId, english, chinese, analysis }
    }),
  )
}

function readQuestions(text: string | undefined, lastId: number) {
  return blocksOf(text).map(([title = '', ...lines]): Question => {
    const options = lines.slice(0, -1)
    const marks = lines.map((line) => line[0]).join('')
    if (!/^-*\+-*>$/.test(marks)) fail(`"${title}" needs options, one of them right, and then its explanation`)
    const unmarked = (line: string) => line.slice(1).trim()
    return { id: ++lastId, title, options: options.map(unmarked), answer: marks.indexOf('+') + 1, explanation: unmarked(lines.at(-1)!) }
  })
}

export function readArticle(file: string, content: string): Article {
  const [, bookId, uindex, position] = /^(\d+)-(\d\d)-([1-9])\.txt$/.exec(file) ?? []
  const unit = bookById(Number(bookId))?.units[Number(uindex) - 1] ?? fail('its name is of no unit')
  const id = unit.id * 10 + Number(position)
  const [head = '', text, reading, sentences] = content.split(/^## .*$/m)
  const field = (name: string) => new RegExp(`^${name} (.+)$`, 'm').exec(head)?.[1] ?? fail(`it has no line "${name}"`)
  const [englishTitle = '', title = ''] = splitTrimmed(field('#'), '|')
  const [scene, drawings = ''] = splitTrimmed(field('cover:'), '|')
  return {
    id,
    unit,
    englishTitle,
    title,
    difficulty: Number(field('difficulty:')),
    gradeType: Number(field('gradeType:')),
    cover: { scene: SCENES.find((known) => known === scene) ?? fail(`"${scene}" is no scene`), drawings: splitTrimmed(drawings, ',') },
    words: splitTrimmed(field('words:'), ',').map((name) => wordsByName.get(name) ?? fail(`"${name}" is no word`)),
    paragraphs: readParagraphs(text, id * 100),
    readingQuestions: readQuestions(reading, id * 100),
    sentenceQuestions: readQuestions(sentences, id * 100 + 50),
  }
}

function readFile(file: string) {
  try {
    return readArticle(file, readFileSync(join(FOLDER, file), 'utf8'))
  } catch (cause) {
    throw new Error(`The article ${file} can't be read: ${(cause as Error).message}`, { cause })
  }
}

export const articles = readdirSync(FOLDER)
  .filter((file) => file.endsWith('.txt'))
  .sort()
  .map(readFile)

export const articleById = (id: number) => articles.find((article) => article.id === id)
export const sentencesOf = ({ paragraphs }: Article) => paragraphs.flat()
export const textOf = ({ paragraphs }: Article) =>
  paragraphs.map((sentences) => sentences.map(({ english }) => english).join(' ')).join('\n')
export const countWords = (text: string) => text.match(/\w+(?:['-]\w+)*/g)?.length ?? 0
