import { computed, reactive, shallowRef, watch } from 'vue'
import type { AiSentence } from '@/api/aiReading'
import { useReadAloud } from '@/shared/speech/useReadAloud'
import { resultOf, sentenceStartMessage, unscoredWords, type SentenceResult } from './scoring'

/** A sentence with what the child's readings have left on it, for as long as the page lives. */
export type ReadSentence = AiSentence & { recordingPath?: string; result?: SentenceResult }

interface ScoringHandlers {
  /** The recorder is about to start. */
  onRecord: () => void
  onResult: (result: SentenceResult, sentence: ReadSentence) => void
}

/** Reads the current sentence aloud. Recording and result go to the sentence that was read, wherever the child is by then. */
export function useSentenceScoring(current: () => ReadSentence | undefined, { onRecord, onResult }: ScoringHandlers) {
  const beingRead = shallowRef<ReadSentence>()

  const reading = useReadAloud({
    item: () => beingRead.value,
    text: ({ englishContent }) => englishContent,
    startMessage: (_, { englishContent }, app) => sentenceStartMessage(app, englishContent),
    score: (overall) => overall,
    fallback: false,
    asksForMicrophone: true,
    waitsForService: true,
    onRecord,
    onScore(overall, sentence, result) {
      sentence.result = resultOf({ ...result, overall }, sentence.result?.pronunciation ?? unscoredWords(sentence.englishContent))
      onResult(sentence.result, sentence)
    },
  })

  watch(
    () => reading.latestRecordingPath,
    (path) => {
      if (path && beingRead.value) beingRead.value.recordingPath = path
    },
    { flush: 'sync' },
  )

  async function changeReadStatus() {
    if (!current()) return
    if (reading.step === 'idle') beingRead.value = current()
    await reading.changeReadStatus()
  }

  return reactive({
    step: computed(() => reading.step),
    isRead: computed(() => reading.isRead),
    recordingCountdown: computed(() => reading.recordingCountdown),
    /** The score has a panel of its own, not a place under the microphone. */
    currentWordScore: null,
    changeReadStatus,
    stopRecording: reading.stopRecording,
  })
}
