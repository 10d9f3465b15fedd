import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { categories, type Word } from '.'

/*
 * The 48 sounds of English. `sounds/symbols.txt` has them in the order of the phonetic chart, each under the heading of its kind:
 *
 *   symbol | letters: example words; other letters: example words | how to pronounce it | what to avoid | drawing | memory aid
 *
 * `sounds/more-words.txt` has the example words that no category of words contains:
 *
 *   name | British | American, if it differs | meaning | drawing
 */

export type ExampleWord = Pick<Word, 'id' | 'name' | 'british' | 'american' | 'paraphrase' | 'icon'>

export interface Sound {
  id: number
  symbol: string
  /** Index in `KINDS`. */
  kind: number
  spellings: { letters: string; words: ExampleWord[] }[]
  /** How to pronounce the sound, and what to avoid. */
  hints: string[]
  icon: string
  /** Something to think of that helps to remember the sound. */
  memory: string
}

export const KINDS = ['长元音', '短元音', '双元音', '清辅音', '浊辅音', '鼻音', '半元音', '侧边近音']
const FIRST_EXTRA_WORD_ID = 90001

const linesOf = (file: string) => readFileSync(join(import.meta.dirname, 'sounds', file), 'utf8').trim().split('\n')
const splitTrimmed = (text: string, separator: string) => text.split(separator).map((part) => part.trim())

const extraWords = linesOf('more-words.txt').map((line, index): ExampleWord => {
  const [name = '', british = '', american, paraphrase = '', icon = ''] = splitTrimmed(line, '|')
  return { id: FIRST_EXTRA_WORD_ID + index, name, british, american: american || british, paraphrase, icon }
})
const knownWords: ExampleWord[] = [...categories.flatMap(({ words }) => words), ...extraWords]

function wordNamed(name: string) {
  const word = knownWords.find((known) => known.name === name)
  if (!word) throw new Error(`the example word "${name}" is in no list`)
  return word
}

function readSpelling(text: string) {
  const [letters = '', names = ''] = splitTrimmed(text, ':')
  return { letters, words: splitTrimmed(names, ' ').map(wordNamed) }
}

function readSounds() {
  const read: Sound[] = []
  let kind = 0
  for (const line of linesOf('symbols.txt')) {
    if (line.startsWith('#')) {
      kind = KINDS.indexOf(line.slice(1).trim())
      continue
    }
    const [symbol = '', spellings = '', pronunciation = '', caution = '', icon = '', memory = ''] = splitTrimmed(line, '|')
    const hints = [pronunciation, caution]
    read.push({ id: read.length + 1, symbol, kind, spellings: splitTrimmed(spellings, ';').map(readSpelling), hints, icon, memory })
  }
  return read
}

export const sounds = readSounds()

export const soundById = (id: unknown) => sounds.find((sound) => sound.id === Number(id))
export const exampleWordById = (id: number) => knownWords.find((word) => word.id === id)
export const examplesOf = ({ spellings }: Sound) => spellings.flatMap(({ letters, words }) => words.map((word) => ({ letters, word })))
