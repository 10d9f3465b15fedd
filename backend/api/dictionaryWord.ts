/*
 * Serves the flashcards to guests: a searchable list of categories, then the words of one
 * category, both cut into pages. The two handlers read the shared content and turn its entries
 * into the records the app expects, adding picture and audio addresses on the way. Nothing is
 * stored, so the calls may come in any order.
 */
import type { DictionaryWord, DictionaryWordCategory } from '@/api/dictionaryWord'
import { categories, senseOf, type Category, type Word } from '../content'
import { EndpointGroup, paged } from '../endpointGroup'
import { Refusal } from '../refusal'
import { categoryPictureOf, pictureOf } from '../media/pictures/content'
import { audioOf } from '../media/speech'

/** Flashcards: the categories of words and the words of each. */
export const dictionaryWord = new EndpointGroup('/parent/dictionaryWord')

const categoryRecord = (category: Category): DictionaryWordCategory => ({
  id: category.id,
  name: category.name,
  imageUrl: categoryPictureOf(category),
  totalCount: category.words.length,
})

function wordRecord(word: Word): DictionaryWord {
  const { id, name, paraphrase, british, american } = word
  return {
    id,
    name,
    definition: senseOf(word),
    partOfSpeech: paraphrase.match(/[a-z]+\./g)?.join('/') ?? '',
    imageUrl: pictureOf(word),
    ukPhonetic: british,
    usPhonetic: american,
    ukAudioUrl: audioOf(name, 1),
    usAudioUrl: audioOf(name, 2),
  }
}

type Search = { name?: string; pageNum?: number; pageSize?: number }

dictionaryWord.guest.post<Search>('/getDictionaryWordCategory', ({ body: { name = '', pageNum = 1, pageSize = 20 } }) => {
  const searchText = name.trim().toLowerCase()
  // Both names are searched as one string, so a search may match either. An empty search text is
  // part of any string and therefore finds all categories.
  const found = categories.filter((category) => `${category.name} ${category.englishName}`.toLowerCase().includes(searchText))
  return paged(found.map(categoryRecord), { pageNum: String(pageNum), pageSize: String(pageSize) })
})

dictionaryWord.guest.get('/getDictionaryWordByCategoryId', ({ query }) => {
  const category = categories.find(({ id }) => id === Number(query.id))
  if (!category) throw new Refusal('没有找到这个分类')
  return paged(category.words.map(wordRecord), query)
})
