import { computed, reactive, shallowRef, watch } from 'vue'
import type { AiSentence } from '@/api/aiReading'
import { useReadAloud } from '@/shared/speech/useReadAloud'
import { resultOf, sentenceStartMessage, unscoredWords, type SentenceResult } from './scoring'

/** A sentence with the child's latest recording and its result. They are lost when the page closes. */
export type ReadSentence = AiSentence & { recordingPath?: string; result?: SentenceResult }

interface ScoringHandlers {
  /** Called just before the recorder starts. */
  onRecord: () => void
  onResult: (result: SentenceResult, sentence: ReadSentence) => void
}

/**
 * Records the child reading the current sentence aloud, and gets the score. Recording and result are stored in the sentence that was read,
 * even if another one is current by then.
 */
export function useSentenceScoring(current: () => ReadSentence | undefined, { onRecord, onResult }: ScoringHandlers) {
  const readSentence = shallowRef<ReadSentence>()

  const reading = useReadAloud({
    item: () => readSentence.value,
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
      if (path && readSentence.value) readSentence.value.recordingPath = path
    },
    { flush: 'sync' },
  )

  async function changeReadStatus() {
    if (!current()) return
    if (reading.step === 'idle') readSentence.value = current()
    await reading.changeReadStatus()
  }

  return reactive({
    step: computed(() => reading.step),
    isRead: computed(() => reading.isRead),
    recordingCountdown: computed(() => reading.recordingCountdown),
    /** No score under the microphone: this page shows it in `ResultPanel`. */
    currentWordScore: null,
    changeReadStatus,
    stopRecording: reading.stopRecording,
  })
}
