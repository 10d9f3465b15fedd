import type { Errand } from '@/api/errand'
import { clearPkUserWordMistake } from '@/api/pk'
import type { Id } from '@/api/records'
import {
  clearUnitTestWordMistake,
  wordGroupRecord,
  wordReadSubmit,
  type WordGroupSession,
  type WordPronunciation,
} from '@/api/wordGroupRecord'
import { usePage } from '@/phone/pages'
import { hideLoading, toast } from '@/phone/screen'
import { sendProgress } from '@/shared/errands/delivery'
import { storeProgress } from '@/shared/errands/journal'
import { useWorkOwner } from '@/shared/errands/progress'
import { useHandIn } from '@/shared/errands/useHandIn'
import { listFromParameter, toParameter } from '@/shared/navigation/parameters'
import { clearedWordsWorkId, findClearedWordIds, wordIdOf, type TestedUnit } from '@/shared/study/mistakes'
import { isWord } from '@/shared/study/storedWords'
import { TaskCode } from '@/shared/tasks/tasks'
import { buildLevelUrl, undefinedIfRefused } from '../levels'

/** Parameters of the page: the ids of a level, or the misspelled words of a notebook as JSON in `data`. */
export interface LessonQuery {
  bookId?: string
  unitId?: string
  groupId?: string
  level?: string
  data?: string
}

/** What the child studies: the words of a level, or mistakes from a notebook. */
interface Assignment {
  /** Returns no words if the address names nothing to study. Rejects only if a retry may help. */
  loadWords: () => Promise<readonly WordPronunciation[]>
  /** Hands in the finished work, and opens the next page. `done` are the ids of the studied words. */
  finish: (done: readonly Id[]) => Promise<void>
  submission: Pick<ReturnType<typeof useHandIn>, 'note' | 'again' | 'isFinished'>
  /** The page that the back arrow opens. Without it, the arrow goes back to the previous page. */
  backUrl?: string
  /** Stores the words that are done so far on the phone, which may close the app while it is in the background. */
  storeDone?: (done: readonly Id[]) => void
  /** Sends the stored words to the server. Called when the child leaves before the last word. */
  sendDone?: () => void
}

function useLevelAssignment({ bookId = '', unitId = '', groupId = '', level = '' }: LessonQuery): Assignment {
  const started = performance.now()
  let group: WordGroupSession | undefined
  const isRepeated = () => !!Number(group?.isFinish)

  const submission = useHandIn(wordReadSubmit, '单词学习提交', {
    resultOf: (record) =>
      isRepeated()
        ? `/pkg-study/analysis-complete/index?result=${toParameter(record)}`
        : buildLevelUrl('/pkg-study/wordrecall/index', { bookId, groupId, unitId }, level),
  })

  return {
    submission,
    async loadWords() {
      if (!(Number(groupId) > 0)) return []
      group = await undefinedIfRefused(wordGroupRecord({ number: 1, source: 0, phoneticCategory: 1, bookId, unitId, groupId }))
      return group?.wordPronunciationVoList?.filter(isWord) ?? []
    },
    finish() {
      const useTime = Math.floor((performance.now() - started) / 1000)
      const work = { bookId, unitId, groupId: group?.groupId ?? groupId, useTime, wordGroupCode: level }
      return submission.finish(() => work, { task: isRepeated() ? TaskCode.WORD_STUDY : undefined })
    },
  }
}

const wordsIn = (data: string) => listFromParameter<WordPronunciation>(data).filter(isWord)

/**
 * The child studies the mistakes in `data`, which are then removed from their notebook. `notebook` is the address of its page, `clear`
 * the request that removes the words, and `toBody` returns the body of that request.
 */
function useMistakesAssignment<Body extends object>(
  data: string,
  notebook: string,
  clear: Errand<Body, unknown, 'work'>,
  toBody: (done: Id[]) => Body,
  unit?: TestedUnit,
): Assignment {
  const page = usePage()
  const ownerId = useWorkOwner()
  const workId = clearedWordsWorkId(unit)
  /**
   * Words in `data` that the child has already finished: if the phone closes the app during a lesson, the lesson opens again with the same
   * `data`.
   */
  const earlier = findClearedWordIds(unit, ownerId())
  const withEarlier = (done: readonly Id[]) => toBody([...new Set([...earlier, ...done])])
  const submission = useHandIn(clear, '单词消灭', {
    workId,
    resumes: true,
    resultOf: () => notebook,
    onAccepted() {
      hideLoading()
      toast('消灭成功', { icon: 'success' })
      return page.pause(600)
    },
  })

  return {
    submission,
    loadWords: async () => wordsIn(data).filter((word) => !earlier.has(wordIdOf(word))),
    finish: (done) => submission.finish(() => withEarlier(done)),
    backUrl: notebook,
    storeDone: (done) => earlier.size + done.length && storeProgress(workId, withEarlier(done), ownerId()),
    sendDone: () => sendProgress(workId),
  }
}

export function useAssignment(query: LessonQuery) {
  const { data, bookId, unitId = '' } = query
  if (!data) return useLevelAssignment(query)
  if (!bookId) return useMistakesAssignment(data, '/pk/notebook', clearPkUserWordMistake, (done) => done)
  const notebook = `/pk/notebook?bookId=${encodeURIComponent(bookId)}&unitId=${encodeURIComponent(unitId)}`
  return useMistakesAssignment(data, notebook, clearUnitTestWordMistake, (wordIds) => ({ wordIds, bookId, unitId }), { bookId, unitId })
}
