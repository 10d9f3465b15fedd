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
import { sentenceRangeOf } from '../recording'
import { fetchArticle, sentencesOf } from '../useArticle'
import { RIGHT_SOUND_SCORE } from './scoring'
import { useReadingTime } from './useReadingTime'
import { useSentenceScoring, type ReadSentence } from './useSentenceScoring'

const FOLLOW_READING = { source: 3, type: 7 } as const
const COINS = 5
/** Half a second is cut off at both ends of a sentence, so that the neighbouring sentences are not heard. */
const DEMO_MARGINS = { startLate: 0.5, endEarly: 0.5 }
const DEMO_DELAY = 50
const NOT_READ = '请先跟读'
const STILL_READING = '正在跟读中，不可切换'

interface Reward {
  coins: number
  minutes: number
}

/**
 * Leads the child through the sentences of an article: each is played, and the child reads it aloud. After the last one, the work is handed
 * in and earns coins.
 */
export function useFollowReading(articleId: string) {
  const page = usePage()
  /** Plays the article's recording. */
  const demo = useSounds()
  /** Plays the sounds for right and wrong, and the child's own recording. */
  const feedback = useSounds()
  /** The seconds of all visits are stored under this id until the work is handed in. */
  const timeWorkId = `branchReading_time_${articleId}`
  const takeNewSeconds = useReadingTime()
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
    reopens: true,
    progress: {
      workId: timeWorkId,
      getProgress: (unsent) => (articleId && !reward.value ? Number(unsent ?? 0) + takeNewSeconds() : undefined),
      isSum: true,
    },
  })
  /** Whether the child has begun to read aloud since they last tapped "下一句". */
  let hasAttemptedReading = false

  const reading = useSentenceScoring(() => sentence.value, {
    onRecord() {
      hasAttemptedReading = true
      stopSounds()
    },
    onResult({ score }, readSentence) {
      if (readSentence === sentence.value) void feedback.play(score >= RIGHT_SOUND_SCORE ? clips.right : clips.wrong)
    },
  })
  const isRecording = () => reading.step === 'starting' || reading.isRead

  /** The recording that plays because the child has tapped its button: the article's (`model`) or their own. */
  const playing = computed(() => {
    if (demo.playing === 'tapped') return 'model'
    return feedback.playing === 'own' ? 'own' : undefined
  })

  function stopSounds() {
    demo.stop()
    feedback.stop()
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
    void demo.play(getAiImageUrl(articleData.englishAudio), {
      ...sentenceRangeOf(sentence.value, DEMO_MARGINS),
      name: tapped ? 'tapped' : '',
    })
  }

  async function playLatestRecording() {
    const path = sentence.value?.recordingPath
    if (!path) return toast(NOT_READ)
    stopSounds()
    if ((await feedback.play(path, { name: 'own' })) === 'failed') toast('播放录音失败')
  }

  function moveBy(step: number) {
    stopSounds()
    currentWordIndex.value += step
    page.after(DEMO_DELAY, () => playDemoAudio(false))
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
    // `compose` is called twice. By the second call, the seconds are no longer stored, so the first call keeps them here.
    let useTime: number | undefined
    const compose = (isPaid: boolean) => {
      useTime ??= unsentProgress<number>(timeWorkId, ownerId()) ?? 0
      return { bookId, aiReadingId: id, num: isPaid ? 0 : COINS, useTime }
    }
    void submission.finish(compose, { ask: isDoneToday })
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
