import type { PronunciationMode } from '@/api/wordGroupRecord'
import { getStored } from '@/phone/storage'

/** The accent chosen on this phone; British until another one is. */
export const readPronunciationMode = (): PronunciationMode => (Number(getStored('pronunciationMode')) === 2 ? 2 : 1)
