import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Category, Word } from './records'

/*
 * Each file of `words/` is a category, "12-fruit.txt". Its first line names it:
 *
 *   # 水果 | Fruit | red-apple
 *
 * and every other line is a word:
 *
 *   name | chunks | British | American, if it differs | meaning | drawing | example | its translation
 *
 * Spelling and phonetics are cut at the same places by "/". A word's id is the number of its file and its
 * place there, so new words go to the end.
 */
const FOLDER = join(import.meta.dirname, 'words')
const MOST_WORDS = 100

const whole = (chunks: string) => chunks.replaceAll('/', '')

function readWord(line: string, id: number): Word {
  const [name, chunks, british, american, paraphrase, icon, example, exampleTranslation] = line.split('|').map((field) => field.trim())
  const britishChunks = british!
  const americanChunks = american || britishChunks
  return {
    id,
    name: name!,
    chunks: chunks!,
    british: whole(britishChunks),
    american: whole(americanChunks),
    britishChunks: chunks ? britishChunks : '',
    americanChunks: chunks ? americanChunks : '',
    paraphrase: paraphrase!,
    icon: icon!,
    example: example!,
    exampleTranslation: exampleTranslation!,
  }
}

function readCategory(file: string): Category {
  const id = Number.parseInt(file)
  const [head, ...lines] = readFileSync(join(FOLDER, file), 'utf8').trim().split('\n')
  const [name, englishName, icon] = head!.replace(/^#\s*/, '').split('|').map((field) => field.trim())
  const words = lines.map((line, index) => readWord(line, id * MOST_WORDS + index + 1))
  return { id, name: name!, englishName: englishName!, icon: icon!, words }
}

export const readCategories = () => readdirSync(FOLDER).sort().map(readCategory)
