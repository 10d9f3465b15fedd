import { toast } from '@/phone/screen'

const LONG_TEXT = 14

/** Shows the text of a tapped card in full, for as long as it takes to read. */
export function showToastFun(text: string) {
  toast(text, { duration: text.length > LONG_TEXT ? 4000 : 3000, place: 'bottom' })
}

/** Chinese characters are about twice as wide as letters. */
const ems = (text: string) => [...text].reduce((width, character) => width + (character > '\u2e7f' ? 1 : 0.55), 0)

/** The type size, in design units, at which a text fits into one line of `width`, as far as it stays legible. */
export const sizeToFit = (text: string, width: number, largest: number, smallest = 24) =>
  Math.max(smallest, Math.min(largest, width / Math.max(ems(text), 1)))
