/*
 * The words that the app teaches, and the textbooks made of them. Other modules import them from here, and not from `words.ts` or
 * `books.ts`.
 */
import { makeBooks, makeLongBook } from './books'
import type { Book, Category, Word, WordGroup } from './records'
import { readCategories } from './words'

export type * from './records'

/** "win/dow" → ["win", "dow"]; empty for a word that is learned whole. A few words use "\", as old words of the real server do. */
export const chunksOf = ({ chunks }: Word) => (chunks ? chunks.split(/[/\\]/) : [])

/** Returns a word's meanings without the parts of speech: "n. 雨 v. 下雨" → "雨；下雨". */
export const senseOf = ({ paraphrase }: Pick<Word, 'paraphrase'>) => paraphrase.split(/\s*[a-z]+\.\s*/).filter(Boolean).join('；')

const byId = <Item extends { id: number }>(items: Item[]) => new Map(items.map((item) => [item.id, item]))

export const categories: Category[] = readCategories()

/** The textbooks that can be chosen. */
export const books: Book[] = makeBooks(categories)
/** A textbook with a thousand levels for performance tests. It can't be chosen in the app. */
export const longBook: Book = makeLongBook(categories)

export const groupsOf = (book: Book) => book.units.flatMap(({ groups }) => groups)

const wordsById = byId(categories.flatMap(({ words }) => words))
const booksById = byId([...books, longBook])
const groupsById = byId([...booksById.values()].flatMap(groupsOf))

export const wordById = (id: number): Word | undefined => wordsById.get(id)
export const bookById = (id: number): Book | undefined => booksById.get(id)
export const groupById = (id: number): WordGroup | undefined => groupsById.get(id)
