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
import { sendProgress } from '@/shared/errands/delivery'
import { askWithFallback, type Question } from '@/shared/errands/doneToday'
import { storeProgress, unsentProgress, workIdOf } from '@/shared/errands/journal'
import { useWorkOwner } from '@/shared/errands/progress'
import { useHandIn } from '@/shared/errands/useHandIn'
import { toParameter } from '@/shared/navigation/parameters'
import { pronunciationMode } from '@/shared/study/pronunciationMode'
import { isSpelled } from '@/shared/study/spelled'
import { reordered } from './order'
import { withDefaults } from './settings'
import { usePlayback } from './usePlayback'

/** A word with the answer given for it, which goes with it wherever the order puts it. */
interface Entry {
  word: DictationWord
  answer?: DictationSubmit['wordDictationAnswerDTOS'][number]
}

/** One dictation of `words`, from its settings to its submission. */
export function useDictationRun(words: DictationWord[], online: boolean) {
  const page = usePage()
  const entryTime = performance.now()
  const received = words.map((word): Entry => ({ word }))
  const config = reactive(withDefaults())
  const wordIds = words.map(({ wordId }) => wordId)
  const ownerId = useWorkOwner()
  const settingsWorkId = workIdOf(updateUserDictationConfig, '')
  let accent = 1
  let hasStarted = false
  /** How many of the words can bring a coin. If nobody knows, all are claimed: the server knows what it has paid. */
  let askNum: Question<unknown>

  const submission = useHandIn(wordDictationSubmit, '听写提交', {
    resultOf: (id) => `/dictation/speling-complete?result=${toParameter(id)}`,
    onAccepted() {
      toast('听写完成', { icon: 'success', duration: 1000 })
      return page.pause(1000)
    },
    resumes: true,
  })

  const entries = shallowRef(received)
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
    playback.stop()
    const finished = {
      bookId: word.value.bookId,
      // Without answers only this order tells in which the words stand on the paper.
      wordIds: online ? wordIds : entries.value.map(({ word: { wordId } }) => wordId),
      type: config.playOrder,
      useTime: Math.floor((performance.now() - entryTime) / 1000),
      businessType: online ? 2 : 0,
      wordDictationAnswerDTOS: entries.value.flatMap(({ answer }) => answer ?? []),
    } as const
    await submission.finish((num) => ({ ...finished, num }), { question: askNum })
  }

  const reorder = (kept: number) => (entries.value = reordered(entries.value, received, kept, config.playOrder))

  async function toggleSetting(name: keyof DictationConfig, value: number) {
    const isChange = config[name] !== value
    config[name] = value
    if (isChange && name === 'playOrder') reorder(currentWordIndex.value + 1)
    storeProgress(settingsWorkId, { ...config }, ownerId())
    const isSaved = await sendProgress(settingsWorkId)
    toast(isSaved ? '设置成功' : '设置更新失败', { icon: isSaved ? 'success' : 'none', duration: 2000 })
  }

  /** Without the settings nothing starts by itself; the play button still does. */
  page.onReady(async () => {
    if (words.length) askNum = askWithFallback(() => wordIdsCheck({ ids: wordIds }), new Set(wordIds).size)
    const left = unsentProgress<DictationConfig>(settingsWorkId)
    const saved = left ?? (await selectUserDictationConfig().catch(() => undefined))
    if (!saved || !page.alive) return
    Object.assign(config, withDefaults(saved))
    accent = pronunciationMode.value
    // A child who was quicker than the settings keeps the words already heard.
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
