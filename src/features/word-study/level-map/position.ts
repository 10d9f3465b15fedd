import type { NowGroupPosition, WordLevel } from '@/api/wordGroupRecord'
import { PAGE_SIZE } from '../levels'

/** Seven levels that follow each other in the book; the last page may hold fewer. Pages count from 1. */
export interface LevelPage {
  pageNum: number
  list: WordLevel[]
}

export const levelPage = (pageNum: number, list: WordLevel[]): LevelPage => ({
  pageNum,
  list: list.map((level) => ({ ...level, pageNum })),
})

export function cutIntoPages(levels: WordLevel[]) {
  const pages: LevelPage[] = []
  for (let start = 0; start < levels.length; start += PAGE_SIZE)
    pages.push(levelPage(pages.length + 1, levels.slice(start, start + PAGE_SIZE)))
  return pages
}

/** Fills in what the server leaves out before anything was studied. */
export const readPosition = (answer: Partial<NowGroupPosition> | null): NowGroupPosition => ({
  wordGroupPage: answer?.wordGroupPage || 1,
  wordGroupPosition: Math.max(answer?.wordGroupPosition || 1, 1),
  syncPage: answer?.syncPage || 0,
  syncPosition: answer?.syncPosition || 0,
})

/** The level where the child is; the page's last one when the position lies beyond it. */
export function levelAt(pages: LevelPage[], { wordGroupPage, wordGroupPosition }: NowGroupPosition) {
  const list = pages[wordGroupPage - 1]?.list
  return list?.[wordGroupPosition - 1] ?? list?.at(-1)
}

/** Pages that may look different now: the one that the server reports as changed, then the current one. */
export function pagesToReload(before: NowGroupPosition | undefined, now: NowGroupPosition) {
  const changed = now.syncPage > 0 && (now.syncPage !== before?.syncPage || now.syncPosition !== before.syncPosition)
  return [...new Set(changed ? [now.syncPage, now.wordGroupPage] : [now.wordGroupPage])]
}
