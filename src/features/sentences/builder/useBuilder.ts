import { computed, shallowRef } from 'vue'
import {
  conjunctionsSubmit,
  getSentence,
  syncSubmitStudyOut,
  type SentenceLevel,
  type SentenceProgress,
  type SentenceSubmit,
  type TextSentence,
  type TextSentenceList,
} from '@/api/sentence'
import { getOssImageUrl } from '@/http/hosts'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { getStored } from '@/phone/storage'
import { askDoneToday, type Question } from '@/shared/errands/doneToday'
import { pendingWork, unsentProgress, workIdOf } from '@/shared/errands/journal'
import { useHandIn } from '@/shared/errands/useHandIn'
import { backOrHome } from '@/shared/navigation/backOrHome'
import { readCurrentBook } from '@/shared/study/currentBook'
import { useSounds } from '@/shared/study/sounds'
import { readStoredWords } from '@/shared/study/storedWords'
import { useStudyClock } from '@/shared/study/useStudyClock'
import { TaskCode } from '@/shared/tasks/tasks'
import { shuffleWords, starsFor, type CutSentence } from './blocks'
import { withoutProgress, withProgress } from './progress'
import { useAttempt } from './useAttempt'
import { useSentenceAudio } from './useSentenceAudio'

type CutLevel = Omit<TextSentenceList, 'list'> & { list: (TextSentence & CutSentence)[] }

const EMPTY_SENTENCE_DATA: CutLevel = { title: '', audioSrc: '', useTime: 0, textUnitId: 0, list: [] }
const LEVEL_CLEARED = getOssImageUrl('images/tanchuan/level-cleared.MP3')
const SENTENCE_BUILDING = { source: 4, type: 4 } as const
const BEFORE_NEXT_AUDIO = 200

/** 'building' lasts until the reward; on the way there `submission` tells how the finished level is being handed in. */
type Stage = { name: 'loading' | 'noLevel' | 'failed' | 'building' } | { name: 'cleared'; stars: number; coins: number }

const isBegun = (list: SentenceProgress['list'] = []) => list.some(({ isFinish }) => isFinish)

/** A sentence level from its load to its reward. */
export function useBuilder() {
  const page = usePage()
  page.needsStoredData = true
  const clock = useStudyClock()
  const effects = useSounds()

  // Taken once: by the time the level is left, the map may have stored another one. After a word lesson its words stand there.
  const opened = readStoredWords() ? undefined : (getStored('wordrecall') as Partial<SentenceLevel & { bookId: number }> | undefined)
  const unitId = opened?.unitId || ''
  const bookId = opened?.bookId ?? readCurrentBook().bookId ?? ''
  const workId = workIdOf(syncSubmitStudyOut, unitId)

  const originalSentence = shallowRef(EMPTY_SENTENCE_DATA)
  const index = shallowRef(0)
  const sentence = computed(() => originalSentence.value.list[index.value])
  const isLast = () => index.value === originalSentence.value.list.length - 1
  const stage = shallowRef<Stage>({ name: 'loading' })
  let isDoneToday: Question<boolean>
  const submission = useHandIn(conjunctionsSubmit, '句子关卡提交', {
    onStored: showReward,
    progress: { workId, getProgress: progressOf },
  })
  let wrongSlotsOfLevel = 0

  const audio = useSentenceAudio({ unitId, audioSrc: () => originalSentence.value.audioSrc, sentence: () => sentence.value })
  const attempt = useAttempt(() => sentence.value?.oldlist ?? [], {
    onComplete(wrongSlots) {
      wrongSlotsOfLevel += wrongSlots
      // The last one counts only once it is handed in: a level saved with all its sentences built begins anew.
      if (!wrongSlots && !isLast()) sentence.value!.isFinish = 1
    },
    onBuilt: nextSentence,
    isLast,
  })

  async function fetchSentence() {
    stage.value = { name: 'loading' }
    try {
      // Asked first: by the time the level comes, the server may have taken the work in, or refused it.
      const [beginsAnew, left] = [pendingWork(workId).length > 0, unsentProgress<SentenceProgress>(workId)]
      const level = await getSentence({ unitId, bookId, category: '3' })
      if (!page.alive) return
      if (level?.list?.length) return begin(withProgress(beginsAnew ? withoutProgress(level) : level, left))
      toast(level ? '句子数据为空' : '当前关卡暂无句子~')
      page.after(500, () => void backOrHome(page))
    } catch (error) {
      console.error('获取句子失败:', error)
      // Without a level, asking again would not help.
      stage.value = { name: unitId ? 'failed' : 'noLevel' }
    }
  }

  function begin(level: TextSentenceList) {
    originalSentence.value = { ...level, list: level.list.map((text) => ({ ...text, ...shuffleWords(text.content) })) }
    const firstUnfinished = level.list.findIndex(({ isFinish }) => isFinish === 0)
    index.value = Math.max(firstUnfinished, 0)
    clock.seconds.value = level.useTime ?? 0
    stage.value = { name: 'building' }
    isDoneToday = askDoneToday({ bookId, businessId: unitId, ...SENTENCE_BUILDING })
    attempt.begin()
    audio.replay()
  }

  function nextSentence() {
    audio.stopAutoPlayback()
    if (isLast()) return finishLevel()
    index.value++
    attempt.begin()
    clock.start()
    page.after(BEFORE_NEXT_AUDIO, () => audio.isPlaying || void audio.playSentence())
  }

  /** The answer is put away: after a mistake the sentence begins again. */
  function changeTipShow() {
    if (attempt.step !== 'wrong') return attempt.endPeek()
    clock.touch()
    attempt.begin()
    audio.replay()
  }

  function finishLevel() {
    clock.stop()
    const [count, useTime] = [originalSentence.value.list.length, clock.seconds.value]
    const work = { bookId, syncTextUnitId: unitId, star: starsFor(wrongSlotsOfLevel, count), useTime }
    void submission.finish((isPaid) => ({ ...work, trueNUm: isPaid ? 0 : count }), {
      completes: TaskCode.SENTENCE_STUDY,
      asks: isDoneToday,
    })
  }

  async function showReward({ star, trueNUm }: SentenceSubmit) {
    sentence.value!.isFinish = 1
    await page.interruption
    stage.value = { name: 'cleared', stars: star, coins: trueNUm }
    audio.stopAutoPlayback()
    void effects.play(LEVEL_CLEARED)
  }

  /** Where nothing is built, nothing is better than what is kept, or than the finished level that may still be refused. */
  function progressOf(left: SentenceProgress | undefined, finished: unknown[]): SentenceProgress | undefined {
    const list = originalSentence.value.list.map(({ isFinish, sentenceId }) => ({ isFinish, sentenceId }))
    if (!list.length || (!isBegun(list) && (isBegun(left?.list) || finished.length))) return left
    return { bookId, syncTextUnitId: unitId, list, useTime: clock.seconds.value }
  }

  void fetchSentence()
  page.onShow(() => submission.note || audio.replay())

  return {
    bookId,
    originalSentence,
    index,
    sentence,
    stage,
    submission,
    clock,
    audio,
    attempt,
    fetchSentence,
    changeTipShow,
  }
}
