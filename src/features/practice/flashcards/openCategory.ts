/*
 * Stores a category and opens its word page, passing id and name in the address too.
 */
import type { DictionaryWordCategory } from '@/api/dictionaryWord'
import type { Page } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { CATEGORY_STORAGE_KEY, storeRecord } from './stored'

/** Opens the page with the words of a category. */
export function openCategory(page: Pick<Page, 'open'>, category: DictionaryWordCategory) {
  // A missing or non-numeric id becomes 0, so nothing is stored or opened.
  const id = Number(category.id) || 0
  if (!id) return toast('分类无效')
  storeRecord(CATEGORY_STORAGE_KEY, category)
  void page.open(`/pkg-extra/word-flashcards/detail?id=${id}&name=${encodeURIComponent(category.name || '')}`)
}
