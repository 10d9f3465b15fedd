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
import { toParameter } from '@/shared/navigation/parameters'
import { readPronunciationMode } from '@/shared/study/pronunciationMode'
import { isSpelled } from '@/shared/study/spelled'
import { reordered } from './order'
import { withDefaults } from './settings'
import { usePlayback } from './usePlayback'

/** A word with the answer given for it, which goes with it wherever the order puts it. */
interface Entry {
  word: DictationWord
  answer?: DictationSubmit['wordDictationAnswerDTOS'][number]
}

const LONG_TOAST = { duration: 2000 }

/** One dictation of `words`, from its settings to its submission. */
export function useDictationRun(words: DictationWord[], online: boolean) {
  const page = usePage()
  const entryTime = Date.now()
  const received = words.map((word): Entry => ({ word }))
  const config = reactive(withDefaults())
  let pronunciationMode = 1
  let step: 'waiting' | 'running' | 'submitting' | 'submitted' = 'waiting'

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
      english: word.value?.wordAudioVoList?.find(({ type }) => Number(type) === pronunciationMode)?.url ?? '',
      chinese: word.value?.chineseAudioUrl ?? '',
    }),
    onTimeUp: moveOn,
  })

  function playAudio() {
    if (!word.value || step === 'submitted') return
    if (step === 'waiting') step = 'running'
    playback.start()
  }

  function recordAnswer() {
    if (!online || !entry.value) return
    const { wordId, wordName } = entry.value.word
    const typed = userAnswer.value
    entry.value.answer = { wordId, userAnswer: typed, useTime: playback.countdown, isTrue: Number(isSpelled(typed, wordName ?? '')) }
  }

  function moveBy(places: number) {
    if (!entries.value[currentWordIndex.value + places] || step === 'submitted') return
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

  async function submit({ bookId }: DictationWord) {
    const wordIds = words.map(({ wordId }) => wordId)
    const num = await wordIdsCheck({ ids: wordIds })
    return wordDictationSubmit({
      bookId,
      wordIds,
      type: config.playOrder,
      useTime: Math.floor((Date.now() - entryTime) / 1000),
      num,
      businessType: online ? 2 : 0,
      wordDictationAnswerDTOS: entries.value.flatMap(({ answer }) => answer ?? []),
    })
  }

  async function handleComplete() {
    if (!word.value || step === 'submitting' || step === 'submitted') return
    step = 'submitting'
    recordAnswer()
    try {
      const id = await submit(word.value)
      step = 'submitted'
      playback.stop()
      if (page.alive) toast('听写完成', { icon: 'success', duration: 1000 })
      page.after(1000, () => page.replace(`/dictation/speling-complete?result=${toParameter(id)}`))
    } catch (error) {
      step = 'running'
      console.error('提交听写失败:', error)
      toast('提交失败，请重试', LONG_TOAST)
    }
  }

  const reorder = (kept: number) => (entries.value = reordered(entries.value, received, kept, config.playOrder))

  async function toggleSetting(name: keyof DictationConfig, value: number) {
    const isChange = config[name] !== value
    config[name] = value
    if (isChange && name === 'playOrder') reorder(currentWordIndex.value + 1)
    try {
      await updateUserDictationConfig({ ...config })
      toast('设置成功', LONG_TOAST)
    } catch {
      toast('设置更新失败', LONG_TOAST)
    }
  }

  /** Without the settings nothing starts by itself; the play button still does. */
  page.onReady(async () => {
    const saved = await selectUserDictationConfig().catch(() => undefined)
    if (!saved || !page.alive) return
    Object.assign(config, withDefaults(saved))
    pronunciationMode = readPronunciationMode()
    // A child who was quicker than the settings keeps the words already heard.
    if (step !== 'waiting') return reorder(currentWordIndex.value + 1)
    reorder(0)
    if (online) playAudio()
  })

  const prevWord = () => moveBy(-1)

  return proxyRefs({
    config,
    playback,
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
