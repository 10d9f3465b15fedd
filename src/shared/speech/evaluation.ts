import type { EvalSignature } from '@/api/sig'
import { SPEECH_APPLICATION_ID, SPEECH_TOKEN_ID } from '@/http/hosts'

/* The messages to and from the speech service, and the rules of the score. */

/** Authenticates a connection to the service. */
export type EvalApp = Required<Pick<EvalSignature, 'applicationId' | 'sig' | 'alg' | 'timestamp' | 'userId'>>

export interface EvalRequest {
  coreType: string
  refText: string
  rank: number
  attachAudioUrl: number
  [more: string]: unknown
}

export interface EvalStartMessage {
  tokenId: string
  type: 'start_evaluation'
  request: EvalRequest
  audio: { audioType: string; channel: number; sampleBytes: number; sampleRate: number }
}

/** The scores of a reading. For a single word, only `overall` is set. */
export interface EvalResult {
  overall?: number
  integrity?: number
  accuracy?: number
  fluency?: { overall?: number }
  details?: { lab?: string; score?: number }[]
}

export const EVAL_AUDIO_FORMAT: EvalStartMessage['audio'] = { audioType: 'mp3', channel: 1, sampleBytes: 2, sampleRate: 16000 }
export const EVAL_RECORDER_SETTINGS = { duration: 10000, sampleRate: 16000, bitRate: 96000 } as const

/** Adds the ids of the app and the user to the signature from the back-end. Without a user, it stays incomplete. */
export function completeSignature(signature: EvalSignature, userId: number | string | undefined): EvalSignature {
  return { ...signature, applicationId: SPEECH_APPLICATION_ID, alg: 'sha256', userId: JSON.stringify(userId) }
}

/** Returns undefined if a part of the signature is missing: the service would refuse it. */
export function evalAppOf({ applicationId, sig, alg, timestamp, userId }: EvalSignature): EvalApp | undefined {
  if (applicationId && sig && alg && timestamp && userId) return { applicationId, sig, alg, timestamp, userId }
}

export const evalStartMessage = (refText: string): EvalStartMessage => ({
  tokenId: SPEECH_TOKEN_ID,
  type: 'start_evaluation',
  request: { coreType: 'en.word.score', refText, rank: 100, attachAudioUrl: 1 },
  audio: EVAL_AUDIO_FORMAT,
})

/** Raises a fair score, from 60 to 89, by up to 30 points, to encourage the child. */
export const liftEvalScore = (overall: number) => (overall >= 60 && overall <= 89 ? Math.min(overall + 30, 100) : overall)

/** Returns a random score from 60 to 80, for when the service does not answer. */
export const fallbackEvalScore = (random = Math.random) => 60 + Math.floor(random() * 21)
