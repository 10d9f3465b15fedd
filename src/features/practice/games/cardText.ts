import { toast } from '@/phone/screen'

const MAX_SHORT_TEXT_LENGTH = 14

/** Shows the text of a tapped card in full: on the card, it may be cut off. Longer texts stay longer. */
export function showToastFun(text: string) {
  toast(text, { duration: text.length > MAX_SHORT_TEXT_LENGTH ? 4000 : 3000, place: 'bottom' })
}
