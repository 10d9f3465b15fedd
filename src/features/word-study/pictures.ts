import { getOssImageUrl } from '@/http/hosts'
import { clips } from '@/shared/study/sounds'

export const studyPicture = (file: string) => getOssImageUrl(`/images/home/${file}`)

export const ANSWERED_WRONG = studyPicture('67368fa3c3ef4a9e8e23543144d4b5c5.png')
export const ANSWERED_RIGHT = studyPicture('be0269e2439844bf9568e2f0e85b446a.png')
export const SPEAKER_SMALL = studyPicture('43816bb04197443fbedaa1610b1dd8bd.png')
export const SPEAKER_LARGE = studyPicture('c054f8c4731b4e4da1875559599363c6.png')
export const SPEAKER_EXAMPLE = studyPicture('648fa83dd2c7485785dd1ea3903d56ac.png')

export const MASCOT = getOssImageUrl('images/breakthrough/ip.png')

/** Preloads the pictures and sounds for right and wrong answers, and the pictures at `addresses`, so that they appear at once. */
export function preload(...addresses: string[]) {
  for (const address of [ANSWERED_RIGHT, ANSWERED_WRONG, ...addresses]) new Image().src = address
  for (const clip of [clips.right, clips.wrong]) new Audio(clip).preload = 'auto'
}
