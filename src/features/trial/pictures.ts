/*
 * Gathers the addresses of the pictures for the trial pages, worked out once on import; some of
 * the pictures lie in the `home` and `breakthrough` folders.
 */
import { getOssImageUrl } from '@/http/hosts'

export const HEADER = getOssImageUrl('images/trial/header.png')
export const LEARNED = getOssImageUrl('images/trial/learned.png')
export const HAND_IN = getOssImageUrl('images/trial/hand-in.png')
export const CLOCK = getOssImageUrl('images/trial/clock.png')
export const RECORDS = getOssImageUrl('images/home/test-records.png')
export const ANSWER_SHEET = getOssImageUrl('images/breakthrough/222.png')
export const MASCOT = getOssImageUrl('images/breakthrough/ip.png')
export const SPEAKER = getOssImageUrl('images/home/play_audio.png')
