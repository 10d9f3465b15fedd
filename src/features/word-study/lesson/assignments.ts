import { clearPkUserWordMistake } from '@/api/pk'
import type { Id } from '@/api/records'
import {
  clearUnitTestWordMistake,
  wordGroupRecord,
  wordReadSubmit,
  type WordGroupSession,
  type WordPronunciation,
} from '@/api/wordGroupRecord'
import { isRefusal } from '@/http/messages'
import { toast } from '@/phone/screen'
import { listFromParameter } from '@/shared/navigation/parameters'
import { isWord } from '@/shared/study/storedWords'
import { TaskCode, tryCompleteTaskByCode } from '@/shared/tasks/tasks'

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
  /** Stores the finished work and tells the address of the page that follows. */
  submit: (done: readonly Id[]) => Promise<string>
  /** The page that the back arrow leads to; without one, the page below. */
  origin?: string
  /** The child leaves with words still to do. */
  leave?: (done: readonly Id[]) => void
}

function levelOf({ bookId = '', unitId = '', groupId = '', level = '' }: LessonQuery): Assignment {
  const started = Date.now()
  let group: WordGroupSession | undefined
  let useTime: number | undefined

  return {
    async words() {
      if (!(Number(groupId) > 0)) return []
      group = await wordGroupRecord({ number: 1, source: 0, phoneticCategory: 1, bookId, unitId, groupId }).catch((error: unknown) => {
        if (isRefusal(error)) return undefined
        throw error
      })
      return group?.wordPronunciationVoList ?? []
    },
    async submit() {
      // Time that passes until a failed submission is sent again was not spent on the words.
      useTime ??= Math.floor((Date.now() - started) / 1000)
      const record = await wordReadSubmit({ bookId, unitId, groupId: group?.groupId ?? groupId, useTime, wordGroupCode: level })
      if (!Number(group?.isFinish)) {
        return `/pkg-study/wordrecall/index?bookId=${bookId}&groupId=${groupId}&unitId=${unitId}&level=${level}`
      }
      void tryCompleteTaskByCode(TaskCode.WORD_STUDY)
      return `/pkg-study/analysis-complete/index?result=${encodeURIComponent(JSON.stringify(record))}`
    },
  }
}

const wordsIn = (data: string) => listFromParameter<WordPronunciation>(data).filter(isWord)

function mistakesOf({ bookId, unitId = '', data = '' }: LessonQuery): Assignment {
  const notebook = bookId ? `/pk/notebook?bookId=${bookId}&unitId=${unitId}` : '/pk/notebook'
  const clear = (done: readonly Id[]) =>
    bookId ? clearUnitTestWordMistake({ wordIds: [...done], bookId, unitId }) : clearPkUserWordMistake([...done])

  return {
    words: async () => wordsIn(data),
    async submit(done) {
      try {
        await clear(done)
        toast('消灭成功')
      } catch (error) {
        // The words stay in the notebook and can be done again from there.
        console.error('mistakes not cleared', error)
        toast('提交失败，请重试')
      }
      return notebook
    },
    origin: notebook,
    leave(done) {
      if (done.length) clear(done).catch((error: unknown) => console.error('mistakes not cleared', error))
    },
  }
}

export const assignmentOf = (query: LessonQuery) => (query.data ? mistakesOf(query) : levelOf(query))
