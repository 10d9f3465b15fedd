const NARROW = /[fijlrt .,;'()-]/
const WIDE = /[mwMW]/

/** About how wide a text is, measured in its own type size. */
const ems = (text: string) =>
  [...text].reduce((width, letter) => width + (letter > '\u2e7f' ? 1 : NARROW.test(letter) ? 0.38 : WIDE.test(letter) ? 0.92 : 0.62), 0)

/** The type size, in design units, at which a text fits into one line of `width`, as far as it stays legible. */
export const sizeToFit = (text: string, width: number, largest: number, smallest = 22) =>
  Math.max(smallest, Math.min(largest, width / ems(text)))

/** The same for a text that may take two lines, broken between its words only. */
export const sizeToWrap = (text: string, width: number, largest: number) =>
  Math.min(sizeToFit(text, width * 1.7, largest), ...text.split(' ').map((word) => sizeToFit(word, width, largest)))
