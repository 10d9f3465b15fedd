/*
 * Holds the addresses of the pictures for reading aloud and picks a background by the number of
 * stars.
 */
import { getOssImageUrl } from '@/http/hosts'

const picture = (file: string) => getOssImageUrl(`images/home/${file}.png`)

export const TRANSLATION_SHOWN = picture('400da23926ee454c9bc698304c78fe3c')
export const TRANSLATION_HIDDEN = picture('6645f226ae994a0e8ca50fc147d08a47')
export const STAR = picture('15e73f1eef06435d9f23fa024c6218e3')
export const EMPTY_STAR = picture('fdcd63da72b74d4f932a41813dda9f2f')
export const CHEER = picture('abc412934c6c4b9a9269ee3e390262ae')

/**
 * These three are not exported, so other modules get them through backgroundFor().
 */
const POOR = picture('e40efd90ee8b49b09d6ec6305ba1839e')
const FAIR = picture('9b8a0c5e44ea436d9d728009db44eef4')
const GOOD = picture('2a706636184c4ebda24efa84dd14037f')

/** Returns the background picture for a result with this number of stars. */
export function backgroundFor(stars: number) {
  // Four or more stars give GOOD, two or three FAIR, and fewer POOR.
  if (stars >= 4) return GOOD
  return stars >= 2 ? FAIR : POOR
}
