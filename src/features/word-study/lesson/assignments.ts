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
import { identityOf, wipedOut, wipedOutWorkId, type TestedUnit } from '@/shared/study/mistakes'
import { isWord } from '@/shared/study/storedWords'
import { TaskCode } from '@/shared/tasks/tasks'
import { ifThere, levelUrl } from '../levels'

/** Parameters of the page: a level of a textbook, or wrong words of a notebook as `data`. */
export interface LessonQuery {
  bookId?: string
  unitId?: string
  groupId?: string
  level?: string
  data?: string
}

/** What the child works through: where its words come from, and what follows when they are done. */
interface Assignment {
  /** None when the address names nothing to study; fails only when another try may help. */
  words: () => Promise<readonly WordPronunciation[]>
  /** Hands in the finished work, and leads on to the page that follows. */
  finish: (done: readonly Id[]) => Promise<void>
  submission: Pick<ReturnType<typeof useHandIn>, 'note' | 'again' | 'isFinished'>
  /** The page that the back arrow leads to; without one, the page below. */
  origin?: string
  /** Keeps what is done so far: the phone may close the app without a word. */
  keep?: (done: readonly Id[]) => void
  /** The child leaves with words still to do. */
  leave?: () => void
}

function useLevel({ bookId = '', unitId = '', groupId = '', level = '' }: LessonQuery): Assignment {
  const started = performance.now()
  let group: WordGroupSession | undefined
  const isRepeated = () => !!Number(group?.isFinish)

  const submission = useHandIn(wordReadSubmit, '单词学习提交', {
    resultOf: (record) =>
      isRepeated()
        ? `/pkg-study/analysis-complete/index?result=${toParameter(record)}`
        : levelUrl('/pkg-study/wordrecall/index', { bookId, groupId, unitId }, level),
  })

  return {
    submission,
    async words() {
      if (!(Number(groupId) > 0)) return []
      group = await ifThere(wordGroupRecord({ number: 1, source: 0, phoneticCategory: 1, bookId, unitId, groupId }))
      return group?.wordPronunciationVoList?.filter(isWord) ?? []
    },
    finish() {
      const useTime = Math.floor((performance.now() - started) / 1000)
      const work = { bookId, unitId, groupId: group?.groupId ?? groupId, useTime, wordGroupCode: level }
      return submission.finish(() => work, { completes: isRepeated() ? TaskCode.WORD_STUDY : undefined })
    },
  }
}

const wordsIn = (data: string) => listFromParameter<WordPronunciation>(data).filter(isWord)

function useMistakes<Cleared extends object>(
  data: string,
  notebook: string,
  clear: Errand<Cleared, unknown, 'work'>,
  cleared: (done: Id[]) => Cleared,
  unit?: TestedUnit,
): Assignment {
  const page = usePage()
  const ownerId = useWorkOwner()
  const workId = wipedOutWorkId(unit)
  /** Also in this lesson, should the phone have closed it: its address still names all words. */
  const earlier = wipedOut(unit, ownerId())
  const withEarlier = (done: readonly Id[]) => cleared([...new Set([...earlier, ...done])])
  const submission = useHandIn(clear, '单词消灭', {
    workId,
    resumes: true,
    resultOf: () => notebook,
    onStored() {
      hideLoading()
      toast('消灭成功', { icon: 'success' })
      return page.pause(600)
    },
  })

  return {
    submission,
    words: async () => wordsIn(data).filter((word) => !earlier.has(identityOf(word))),
    finish: (done) => submission.finish(() => withEarlier(done)),
    origin: notebook,
    keep: (done) => earlier.size + done.length && storeProgress(workId, withEarlier(done), ownerId()),
    leave: () => sendProgress(workId),
  }
}

export function useAssignment(query: LessonQuery) {
  const { data, bookId, unitId = '' } = query
  if (!data) return useLevel(query)
  if (!bookId) return useMistakes(data, '/pk/notebook', clearPkUserWordMistake, (done) => done)
  const notebook = `/pk/notebook?bookId=${encodeURIComponent(bookId)}&unitId=${encodeURIComponent(unitId)}`
  return useMistakes(data, notebook, clearUnitTestWordMistake, (wordIds) => ({ wordIds, bookId, unitId }), { bookId, unitId })
}
