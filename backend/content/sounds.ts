import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { categories, type Word } from '.'

/*
 * The 48 sounds of English. `sounds/symbols.txt` has them in the order of the chart, each under the heading of its kind:
 *
 *   symbol | letters: words; other letters: words | how it is made | what to mind | drawing | what to think of
 *
 * Example words that no textbook has stand in `sounds/more-words.txt`:
 *
 *   name | British | American, if it differs | meaning | drawing
 */

export type ExampleWord = Pick<Word, 'id' | 'name' | 'british' | 'american' | 'paraphrase' | 'icon'>

export interface Sound {
  id: number
  symbol: string
  /** Its place in `KINDS`. */
  kind: number
  spellings: { letters: string; words: ExampleWord[] }[]
  hints: string[]
  icon: string
  memory: string
}

export const KINDS = ['长元音', '短元音', '双元音', '清辅音', '浊辅音', '鼻音', '半元音', '侧边近音']
const FIRST_MORE_WORD = 90001

const linesOf = (file: string) => readFileSync(join(import.meta.dirname, 'sounds', file), 'utf8').trim().split('\n')
const cut = (text: string, mark: string) => text.split(mark).map((part) => part.trim())

const moreWords = linesOf('more-words.txt').map((line, index): ExampleWord => {
  const [name = '', british = '', american, paraphrase = '', icon = ''] = cut(line, '|')
  return { id: FIRST_MORE_WORD + index, name, british, american: american || british, paraphrase, icon }
})
const knownWords: ExampleWord[] = [...categories.flatMap(({ words }) => words), ...moreWords]

function wordNamed(name: string) {
  const word = knownWords.find((known) => known.name === name)
  if (!word) throw new Error(`the example word "${name}" is in no list`)
  return word
}

function readSpelling(text: string) {
  const [letters = '', names = ''] = cut(text, ':')
  return { letters, words: cut(names, ' ').map(wordNamed) }
}

function readSounds() {
  const read: Sound[] = []
  let kind = 0
  for (const line of linesOf('symbols.txt')) {
    if (line.startsWith('#')) {
      kind = KINDS.indexOf(line.slice(1).trim())
      continue
    }
    const [symbol = '', spellings = '', how = '', mind = '', icon = '', memory = ''] = cut(line, '|')
    read.push({ id: read.length + 1, symbol, kind, spellings: cut(spellings, ';').map(readSpelling), hints: [how, mind], icon, memory })
  }
  return read
}

export const sounds = readSounds()

export const soundById = (id: unknown) => sounds.find((sound) => sound.id === Number(id))
export const exampleWordById = (id: number) => knownWords.find((word) => word.id === id)
export const examplesOf = ({ spellings }: Sound) => spellings.flatMap(({ letters, words }) => words.map((word) => ({ letters, word })))
