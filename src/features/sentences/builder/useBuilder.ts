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
const NEXT_AUDIO_DELAY = 200

/** The stage is still 'building' while the finished level is being handed in: `submission` has the details. */
type Stage = { name: 'loading' | 'noLevel' | 'failed' | 'building' } | { name: 'cleared'; stars: number; coins: number }

const hasFinishedSentence = (list: SentenceProgress['list'] = []) => list.some(({ isFinish }) => isFinish)

/** Runs a sentence level: loads it, lets the child build each sentence, hands the level in and shows the reward. */
export function useBuilder() {
  const page = usePage()
  page.needsStoredData = true
  const clock = useStudyClock()
  const effects = useSounds()

  // "wordrecall" contains the level that was opened on the map or, after a word lesson, the words of that lesson. It is read only once,
  // as the map may store another level later.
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
    onAccepted: showReward,
    progress: { workId, getProgress },
  })
  let wrongSlotsOfLevel = 0

  const audio = useSentenceAudio({ unitId, audioSrc: () => originalSentence.value.audioSrc, sentence: () => sentence.value })
  const attempt = useAttempt(() => sentence.value?.oldlist ?? [], {
    onComplete(wrongSlots) {
      wrongSlotsOfLevel += wrongSlots
      // The last sentence is marked only when the server has accepted the level: if the saved progress contained all sentences, the
      // level would begin again.
      if (!wrongSlots && !isLast()) sentence.value!.isFinish = 1
    },
    onBuilt: nextSentence,
    isLast,
  })

  async function fetchSentence() {
    stage.value = { name: 'loading' }
    try {
      // Read before the request: by the time it is answered, the server may have accepted or refused the pending work.
      const [hasPendingWork, unsent] = [pendingWork(workId).length > 0, unsentProgress<SentenceProgress>(workId)]
      const level = await getSentence({ unitId, bookId, category: '3' })
      if (!page.alive) return
      if (level?.list?.length) return begin(withProgress(hasPendingWork ? withoutProgress(level) : level, unsent))
      toast(level ? '句子数据为空' : '当前关卡暂无句子~')
      page.after(500, () => void backOrHome(page))
    } catch (error) {
      console.error('获取句子失败:', error)
      // Without the id of a level, a retry would not help.
      stage.value = { name: unitId ? 'failed' : 'noLevel' }
    }
  }

  function begin(level: TextSentenceList) {
    // The server may send `isFinish` as text, or as null for a sentence that was never saved.
    const list = level.list.map((text) => ({ ...text, isFinish: Number(text.isFinish) === 1 ? 1 : 0, ...shuffleWords(text.content) }))
    originalSentence.value = { ...level, list }
    const firstUnfinished = list.findIndex(({ isFinish }) => !isFinish)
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
    page.after(NEXT_AUDIO_DELAY, () => audio.isPlaying || void audio.playSentence())
  }

  /** Closes the solution. After a mistake, the sentence begins again. */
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
      task: TaskCode.SENTENCE_STUDY,
      ask: isDoneToday,
    })
  }

  async function showReward({ star, trueNUm }: SentenceSubmit) {
    sentence.value!.isFinish = 1
    await page.interruption
    stage.value = { name: 'cleared', stars: star, coins: trueNUm }
    audio.stopAutoPlayback()
    void effects.play(LEVEL_CLEARED)
  }

  /**
   * Returns the progress to save. As long as no sentence is finished, the new progress is empty. It must not replace `unsent`, the older
   * progress, if that has finished sentences, nor the progress of a finished round that is pending: the server may refuse that round.
   */
  function getProgress(unsent: SentenceProgress | undefined, pending: unknown[]): SentenceProgress | undefined {
    const list = originalSentence.value.list.map(({ isFinish, sentenceId }) => ({ isFinish, sentenceId }))
    if (!list.length || (!hasFinishedSentence(list) && (hasFinishedSentence(unsent?.list) || pending.length))) return unsent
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
