import { computed, proxyRefs, reactive, shallowRef } from 'vue'
import {
  selectUserDictationConfig,
  updateUserDictationConfig,
  wordDictationSubmit,
  wordIdsCheck,
  type DictationConfig,
  type DictationSubmit,
  type DictationWord,
} from '@/api/dictation'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { askWithFallback, type Question } from '@/shared/errands/doneToday'
import { useHandIn } from '@/shared/errands/useHandIn'
import { toParameter } from '@/shared/navigation/parameters'
import { pronunciationMode } from '@/shared/study/pronunciationMode'
import { isSpelled } from '@/shared/study/spelled'
import { toPlayOrder } from './order'
import { withDefaults } from './settings'
import { usePlayback } from './usePlayback'

/** A word with the child's answer. Both stay together when the order of the words changes. */
interface Entry {
  word: DictationWord
  answer?: DictationSubmit['wordDictationAnswerDTOS'][number]
}

/** Runs a dictation of `words`: loads the settings, plays the words, records the typed answers, and hands the dictation in. */
export function useDictationRun(words: DictationWord[], online: boolean) {
  const page = usePage()
  const entryTime = performance.now()
  const originalEntries = words.map((word): Entry => ({ word }))
  const config = reactive(withDefaults())
  const wordIds = words.map(({ wordId }) => wordId)
  let accent = 1
  let hasStarted = false
  /** Asks how many of the words can still earn a coin today. Without an answer, a coin is claimed for each: the server pays none twice. */
  let askCoinCount: Question<unknown>

  const submission = useHandIn(wordDictationSubmit, '听写提交', {
    resultOf: (id) => `/dictation/speling-complete?result=${toParameter(id)}`,
    onAccepted() {
      playback.stop()
      toast('听写完成', { icon: 'success', duration: 1000 })
      return page.pause(1000)
    },
    resumes: true,
    reopens: true,
  })

  const entries = shallowRef(originalEntries)
  const currentWordIndex = shallowRef(0)
  const userAnswer = shallowRef('')
  const entry = computed(() => entries.value[currentWordIndex.value])
  const word = computed(() => entry.value?.word)
  const isLast = computed(() => currentWordIndex.value === words.length - 1)

  const playback = usePlayback({
    online,
    config,
    recordings: () => ({
      english: word.value?.wordAudioVoList?.find(({ type }) => Number(type) === accent)?.url ?? '',
      chinese: word.value?.chineseAudioUrl ?? '',
    }),
    onTimeUp: moveOn,
  })

  function playAudio() {
    if (!word.value || submission.isFinished) return
    hasStarted = true
    playback.start()
  }

  function recordAnswer() {
    if (!online || !entry.value) return
    const { wordId, wordName } = entry.value.word
    const typed = userAnswer.value
    entry.value.answer = { wordId, userAnswer: typed, useTime: playback.countdown, isTrue: Number(isSpelled(typed, wordName ?? '')) }
  }

  function moveBy(places: number) {
    if (!entries.value[currentWordIndex.value + places] || submission.isFinished) return
    recordAnswer()
    currentWordIndex.value += places
    userAnswer.value = entry.value?.answer?.userAnswer ?? ''
    playAudio()
  }

  function moveOn() {
    if (isLast.value) void handleComplete()
    else moveBy(1)
  }

  function nextWord() {
    if (online && word.value && !userAnswer.value.trim()) toast('请输入单词哦~')
    else moveOn()
  }

  async function handleComplete() {
    if (!word.value || submission.isFinished) return
    recordAnswer()
    const finished = {
      bookId: word.value.bookId,
      wordIds,
      type: config.playOrder,
      useTime: Math.floor((performance.now() - entryTime) / 1000),
      businessType: online ? 2 : 0,
      wordDictationAnswerDTOS: entries.value.flatMap(({ answer }) => answer ?? []),
    } as const
    await submission.finish((num) => ({ ...finished, num }), { ask: askCoinCount })
  }

  const reorder = (playedCount: number) => (entries.value = toPlayOrder(entries.value, originalEntries, playedCount, config.playOrder))

  async function toggleSetting(name: keyof DictationConfig, value: number) {
    const hasChanged = config[name] !== value
    config[name] = value
    if (hasChanged && name === 'playOrder') reorder(currentWordIndex.value + 1)
    try {
      await updateUserDictationConfig({ ...config })
      toast('设置成功', { icon: 'success', duration: 2000 })
    } catch {
      toast('设置更新失败', { duration: 2000 })
    }
  }

  /** Loads the settings and starts an online dictation. If they can't be loaded, the child must tap the play button. */
  page.onReady(async () => {
    if (words.length) askCoinCount = askWithFallback(() => wordIdsCheck({ ids: wordIds }), new Set(wordIds).size)
    const saved = await selectUserDictationConfig().catch(() => undefined)
    if (!saved || !page.alive) return
    Object.assign(config, withDefaults(saved))
    accent = pronunciationMode.value
    // The child has started before the settings have loaded: the words that were already played keep their places.
    if (hasStarted) return reorder(currentWordIndex.value + 1)
    reorder(0)
    if (online) playAudio()
  })

  const prevWord = () => moveBy(-1)

  return proxyRefs({
    config,
    playback,
    submission,
    word,
    currentWordIndex,
    isLast,
    userAnswer,
    playAudio,
    prevWord,
    nextWord,
    handleComplete,
    toggleSetting,
  })
}
