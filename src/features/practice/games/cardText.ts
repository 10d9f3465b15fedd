import { toast } from '@/phone/screen'

const LONG_TEXT = 14

/** Shows the text of a tapped card in full, for as long as it takes to read. */
export function showToastFun(text: string) {
  toast(text, { duration: text.length > LONG_TEXT ? 4000 : 3000, place: 'bottom' })
}
