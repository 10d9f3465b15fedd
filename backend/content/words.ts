import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Category, Word } from './records'

/*
 * Each file of `words/` is a category, such as "12-fruit.txt". Its first line contains the names and the drawing of the category:
 *
 *   # 水果 | Fruit | red-apple
 *
 * and every other line is a word:
 *
 *   name | chunks | British | American, if it differs | meaning | drawing | example | its translation
 *
 * "/" splits the spelling and the phonetics into the same number of chunks. A word's id consists of the number of its file and the
 * word's position there, and saved progress refers to it: add new words only at the end of a file.
 */
const FOLDER = join(import.meta.dirname, 'words')
const MAX_WORDS_PER_CATEGORY = 100

const joinChunks = (chunks: string) => chunks.replaceAll('/', '')

function readWord(line: string, id: number): Word {
  const [name, chunks, british, american, paraphrase, icon, example, exampleTranslation] = line.split('|').map((field) => field.trim())
  const britishChunks = british!
  const americanChunks = american || britishChunks
  return {
    id,
    name: name!,
    chunks: chunks!,
    british: joinChunks(britishChunks),
    american: joinChunks(americanChunks),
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
  const [heading, ...lines] = readFileSync(join(FOLDER, file), 'utf8').trim().split('\n')
  const [name, englishName, icon] = heading!.replace(/^#\s*/, '').split('|').map((field) => field.trim())
  const words = lines.map((line, index) => readWord(line, id * MAX_WORDS_PER_CATEGORY + index + 1))
  return { id, name: name!, englishName: englishName!, icon: icon!, words }
}

export const readCategories = () => readdirSync(FOLDER).sort().map(readCategory)
