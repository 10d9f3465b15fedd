import { AUDIO_PREFIX_FALLBACK, STATIC_FILE_BASE } from '@/http/hosts'

/* The address of a level's recording, and the times of the sentences in it. */

/** The `unitId` of a level whose times, such as "00:02.5", are a second too early. */
const LEVEL_WITH_EARLY_TIMES = 5205

export function toFullAudioUrl(address?: string | null) {
  if (!address) return ''
  return /^https?:\/\//i.test(address) ? address : AUDIO_PREFIX_FALLBACK + address
}

const hostOf = (base: string) => base.replace(/^\w+:\/\/|\/$/g, '')

/** Returns the address of the same file on the second audio host, or undefined if it isn't on the static-file host. */
export function onSecondHost(url: string) {
  const host = hostOf(STATIC_FILE_BASE)
  return url.includes(host) ? url.replace(host, hostOf(AUDIO_PREFIX_FALLBACK)) : undefined
}

/** Returns a time in seconds. It may be a number, "12.5", "01:05.5" or "0:01:05"; for anything else, returns undefined. */
export function analysisTime(time: unknown, unitId?: unknown) {
  if (typeof time === 'number') return Math.max(time, 0)
  const text = typeof time === 'string' ? time.trim() : ''
  if (!text) return undefined
  if (/^\d+(\.\d+)?$/.test(text)) return Number(text)
  const parts = text.split(':').map(Number)
  const [hours = 0, minutes = 0, seconds = 0] = parts.length === 3 ? parts : [0, ...parts]
  const value = hours * 3600 + minutes * 60 + seconds + (unitId === LEVEL_WITH_EARLY_TIMES ? 1 : 0)
  return Number.isNaN(value) ? undefined : value
}
