import { computed, ref, shallowRef } from 'vue'
import { aiSentenceReadIngSubmit, type AiReadingArticle } from '@/api/aiReading'
import { getAiImageUrl } from '@/http/hosts'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { askDoneToday, type Question } from '@/shared/errands/doneToday'
import { unsentProgress } from '@/shared/errands/journal'
import { useWorkOwner } from '@/shared/errands/progress'
import { useHandIn } from '@/shared/errands/useHandIn'
import { clips, useSounds } from '@/shared/study/sounds'
import { stretchOf } from '../recording'
import { fetchArticle, sentencesOf } from '../useArticle'
import { PASS } from './scoring'
import { useReadingTime } from './useReadingTime'
import { useSentenceScoring, type ReadSentence } from './useSentenceScoring'

const FOLLOW_READING = { source: 3, type: 7 } as const
const COINS = 5
/** Seconds that the phone's player is let into a sentence, and out of it, so that its neighbours are not heard. */
const MODEL_MARGINS = { late: 0.5, early: 0.5 }
const BEFORE_MODEL = 50
const NOT_READ = '请先跟读'
const STILL_READING = '正在跟读中，不可切换'

interface Reward {
  coins: number
  minutes: number
}

/** The way through an article's sentences: hear each, read it aloud, and at the end earn the coins. */
export function useFollowReading(articleId: string) {
  const page = usePage()
  const model = useSounds()
  /** The right or wrong sound, and the child's own voice. */
  const clip = useSounds()
  /** There the seconds of all visits add up until a reading is submitted. */
  const timeWorkId = `branchReading_time_${articleId}`
  const newSeconds = useReadingTime()
  const ownerId = useWorkOwner()

  let articleData: AiReadingArticle | undefined
  let isDoneToday: Question<boolean>
  const sentences = ref<ReadSentence[]>([])
  const currentWordIndex = shallowRef(0)
  const sentence = computed(() => sentences.value[currentWordIndex.value])
  const failed = shallowRef(false)
  const reward = shallowRef<Reward>()
  const submission = useHandIn(aiSentenceReadIngSubmit, '分句朗读提交', {
    onAccepted: ({ num, useTime }) => (reward.value = { coins: num, minutes: Math.floor(useTime / 60) }),
    progress: {
      workId: timeWorkId,
      getProgress: (left) => (articleId && !reward.value ? Number(left ?? 0) + newSeconds() : undefined),
      isSum: true,
    },
  })
  /** A reading was started since the last move forward. */
  let hasAttemptedReading = false

  const reading = useSentenceScoring(() => sentence.value, {
    onRecord() {
      hasAttemptedReading = true
      silence()
    },
    onResult({ score }, read) {
      if (read === sentence.value) void clip.play(score >= PASS ? clips.right : clips.wrong)
    },
  })
  const isRecording = () => reading.step === 'starting' || reading.isRead

  /** The voice that a tap has started. */
  const playing = computed(() => {
    if (model.playing === 'tapped') return 'model'
    return clip.playing === 'own' ? 'own' : undefined
  })

  function silence() {
    model.stop()
    clip.stop()
  }

  async function getAiQuestionApi() {
    failed.value = false
    try {
      articleData = await fetchArticle(articleId)
      sentences.value = sentencesOf(articleData)
      isDoneToday = askDoneToday({ bookId: articleData.bookId, businessId: articleData.id, ...FOLLOW_READING })
      playDemoAudio(false)
    } catch (error) {
      console.error('获取文章失败:', error)
      failed.value = true
    }
  }

  function playDemoAudio(tapped: boolean) {
    if (!articleData?.englishAudio || !sentence.value || isRecording()) return
    void model.play(getAiImageUrl(articleData.englishAudio), { ...stretchOf(sentence.value, MODEL_MARGINS), name: tapped ? 'tapped' : '' })
  }

  async function playLatestRecording() {
    const path = sentence.value?.recordingPath
    if (!path) return toast(NOT_READ)
    silence()
    if ((await clip.play(path, { name: 'own' })) === 'failed') toast('播放录音失败')
  }

  function moveBy(step: number) {
    silence()
    currentWordIndex.value += step
    page.after(BEFORE_MODEL, () => playDemoAudio(false))
  }

  function goToPreviousWord() {
    if (currentWordIndex.value === 0) return toast('已经是第一个了')
    if (isRecording()) return toast(STILL_READING)
    moveBy(-1)
  }

  function goToNextWord() {
    if (submission.isFinished) return
    if (!sentence.value?.recordingPath && !sentence.value?.result?.score && !hasAttemptedReading) return toast(NOT_READ)
    if (isRecording()) return toast(STILL_READING)
    hasAttemptedReading = false
    if (currentWordIndex.value < sentences.value.length - 1) moveBy(1)
    else if (articleData) finish(articleData)
  }

  function finish({ id, bookId }: AiReadingArticle) {
    let useTime: number | undefined
    const compose = (isPaid: boolean) => {
      useTime ??= unsentProgress<number>(timeWorkId, ownerId()) ?? 0
      return { bookId, aiReadingId: id, num: isPaid ? 0 : COINS, useTime }
    }
    void submission.finish(compose, { question: isDoneToday })
  }

  void getAiQuestionApi()

  return {
    failed,
    getAiQuestionApi,
    sentences,
    currentWordIndex,
    sentence,
    reading,
    playing,
    reward,
    submission,
    playDemoAudio,
    playLatestRecording,
    goToPreviousWord,
    goToNextWord,
  }
}
