/*
 * Keeps what a child wrote as a translation of each article sentence, stored on the parent by
 * sentence id. Rows from the app are checked against the articles before they are stored. Reading
 * a sentence without an entry gives an unfinished, empty translation and stores nothing, so an
 * entry exists only after a save.
 */
import type { AiSentenceUserContentDTO, TranslationPair } from '@/api/aiReading'
import { articleById, sentencesOf, type Article, type Sentence } from '../../content/articles'
import { Refusal } from '../../refusal'
import { addParentFields, type Parent } from '../../state'

/* A child's translations of the sentences in articles. */

interface Translation {
  /** 0 while the translation was typed but not submitted. */
  isFinish: number
  /**
   * Null if the app sent something other than text.
   */
  content: string | null
}

interface Translations {
  /** By sentence id. */
  translations: Record<number, Translation>
}

declare module '../../state' {
  interface Parent extends Translations {}
}

// Gives a parent its own empty record; the function returns a new object each time, so parents
// don't share one.
addParentFields<Translations>(() => ({ translations: {} }))

const MAX_TRANSLATION_LENGTH = 200

export const translationOf = (parent: Parent, { id }: Sentence): Translation => parent.translations[id] ?? { isFinish: 0, content: null }

/**
 * Drafts have `isFinish` 0, so a single one makes the whole article count as untranslated.
 */
export const isTranslated = (parent: Parent, article: Article) =>
  sentencesOf(article).every((sentence) => translationOf(parent, sentence).isFinish)

/**
 * The sentence must belong to the article named in the same row; a valid sentence id with another
 * article's id is refused.
 */
function readRow(row: Partial<AiSentenceUserContentDTO> | null): [number, Translation] {
  const article = articleById(Number(row?.aiReadingId))
  const sentence = article && sentencesOf(article).find(({ id }) => id === Number(row?.sentenceId))
  if (!row || !sentence) throw new Refusal('没有找到这个句子')
  const content = typeof row.content === 'string' ? row.content.slice(0, MAX_TRANSLATION_LENGTH) : null
  // Only 1 or something that converts to 1, such as "1", counts as submitted; all else is stored
  // as 0.
  return [sentence.id, { isFinish: Number(Number(row.isFinish) === 1), content }]
}

/** Stores the given translations and keeps all others. A page whose article could not be loaded sends an empty list. */
export function saveTranslations(parent: Parent, rows: unknown) {
  if (!Array.isArray(rows)) throw new Refusal('翻译内容有误')
  // All rows are read before anything is stored, so one bad row refuses the whole request and
  // changes nothing. If a sentence occurs twice, the last row wins.
  Object.assign(parent.translations, Object.fromEntries(rows.map(readRow)))
}

/**
 * Includes drafts, but leaves out sentences that were never saved.
 */
export const savedTranslation = (parent: Parent, article: Article): TranslationPair[] =>
  sentencesOf(article)
    .filter(({ id }) => id in parent.translations)
    .map((sentence) => ({ id: sentence.id, englishContent: sentence.english, content: translationOf(parent, sentence).content }))

export function deleteTranslation(parent: Parent, article: Article) {
  for (const { id } of sentencesOf(article)) delete parent.translations[id]
}
