import type { EvalSignature } from '@/api/sig'
import { SPEECH_APPLICATION_ID, SPEECH_TOKEN_ID } from '@/http/hosts'

/* What the speech service is told and what it answers, and the rules of the score. */

/** What admits a connection to the service. */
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

/** Everything but `overall` comes for sentences only. */
export interface EvalResult {
  overall?: number
  integrity?: number
  accuracy?: number
  fluency?: { overall?: number }
  details?: { lab?: string; score?: number }[]
}

export const EVAL_AUDIO_FORMAT: EvalStartMessage['audio'] = { audioType: 'mp3', channel: 1, sampleBytes: 2, sampleRate: 16000 }
export const EVAL_RECORDER_SETTINGS = { duration: 10000, sampleRate: 16000, bitRate: 96000 } as const

/** Makes the back-end's signature this app's and this user's. Without a user it stays incomplete. */
export function completeSignature(signature: EvalSignature, userId: number | string | undefined): EvalSignature {
  return { ...signature, applicationId: SPEECH_APPLICATION_ID, alg: 'sha256', userId: JSON.stringify(userId) }
}

/** Nothing while a part of the signature is missing: the service would refuse it. */
export function evalAppOf({ applicationId, sig, alg, timestamp, userId }: EvalSignature): EvalApp | undefined {
  if (applicationId && sig && alg && timestamp && userId) return { applicationId, sig, alg, timestamp, userId }
}

export const evalStartMessage = (refText: string): EvalStartMessage => ({
  tokenId: SPEECH_TOKEN_ID,
  type: 'start_evaluation',
  request: { coreType: 'en.word.score', refText, rank: 100, attachAudioUrl: 1 },
  audio: EVAL_AUDIO_FORMAT,
})

/** Encourages: a fair reading counts as a good one. */
export const liftEvalScore = (overall: number) => (overall >= 60 && overall <= 89 ? Math.min(overall + 30, 100) : overall)

/** Stands in for an answer that does not come: any whole score from 60 to 80. */
export const fallbackEvalScore = (random = Math.random) => 60 + Math.floor(random() * 21)
