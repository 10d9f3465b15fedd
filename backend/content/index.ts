/*
 * What there is to learn: words and the textbooks made of them. Files of words and books stand
 * beside this one; everything else asks here.
 */
import { makeBooks, makeLongBook } from './books'
import type { Book, Category, Word, WordGroup } from './records'
import { readCategories } from './words'

export type * from './records'

/** The pieces a word is spelled from; a few words are cut by "\", as older content is. */
export const chunksOf = ({ chunks }: Word) => (chunks ? chunks.split(/[/\\]/) : [])

/** "雨；下雨" for "n. 雨 v. 下雨": what a word means, without its parts of speech. */
export const senseOf = ({ paraphrase }: Pick<Word, 'paraphrase'>) => paraphrase.split(/\s*[a-z]+\.\s*/).filter(Boolean).join('；')

const byId = <Item extends { id: number }>(items: Item[]) => new Map(items.map((item) => [item.id, item]))

export const categories: Category[] = readCategories()

/** The textbooks that can be chosen. */
export const books: Book[] = makeBooks(categories)
/** A thousand levels, for measuring; no list offers it. */
export const longBook: Book = makeLongBook(categories)

export const groupsOf = (book: Book) => book.units.flatMap(({ groups }) => groups)

const wordsById = byId(categories.flatMap(({ words }) => words))
const booksById = byId([...books, longBook])
const groupsById = byId([...booksById.values()].flatMap(groupsOf))

export const wordById = (id: number): Word | undefined => wordsById.get(id)
export const bookById = (id: number): Book | undefined => booksById.get(id)
export const groupById = (id: number): WordGroup | undefined => groupsById.get(id)
