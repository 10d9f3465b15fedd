import type { NowGroupPosition, WordLevel } from '@/api/wordGroupRecord'
import { PAGE_SIZE } from '../levels'

/** Seven successive levels of the book; the last page may have fewer. Pages are counted from 1. */
export interface LevelPage {
  pageNum: number
  list: WordLevel[]
}

export const toLevelPage = (pageNum: number, list: WordLevel[]): LevelPage => ({
  pageNum,
  list: list.map((level) => ({ ...level, pageNum })),
})

export function divideIntoPages(levels: WordLevel[]) {
  const pages: LevelPage[] = []
  for (let start = 0; start < levels.length; start += PAGE_SIZE)
    pages.push(toLevelPage(pages.length + 1, levels.slice(start, start + PAGE_SIZE)))
  return pages
}

/** Returns the server's answer with defaults for missing fields. They are missing until the child has studied a level. */
export const readPosition = (answer: Partial<NowGroupPosition> | null): NowGroupPosition => ({
  wordGroupPage: answer?.wordGroupPage || 1,
  wordGroupPosition: Math.max(answer?.wordGroupPosition || 1, 1),
  syncPage: answer?.syncPage || 0,
  syncPosition: answer?.syncPosition || 0,
})

/** Returns the level at this position, or the last one of its page if the page has fewer levels. */
export function levelAt(pages: LevelPage[], { wordGroupPage, wordGroupPosition }: NowGroupPosition) {
  const list = pages[wordGroupPage - 1]?.list
  return list?.[wordGroupPosition - 1] ?? list?.at(-1)
}

/** Returns the pages to load again: the one with the level that the server reports as changed, if any, and the current one. */
export function pagesToReload(before: NowGroupPosition | undefined, now: NowGroupPosition) {
  const changed = now.syncPage > 0 && (now.syncPage !== before?.syncPage || now.syncPosition !== before.syncPosition)
  return [...new Set(changed ? [now.syncPage, now.wordGroupPage] : [now.wordGroupPage])]
}
