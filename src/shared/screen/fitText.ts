const NARROW = /[fijlrt .,;'()-]/
const WIDE = /[mwMW@]/
const CAPITAL = /[A-HK-Z&]/

/** Estimates the width of a letter in ems. */
function widthOf(letter: string) {
  // Chinese characters.
  if (letter > '\u2e7f') return 1
  if (NARROW.test(letter)) return 0.38
  if (WIDE.test(letter)) return 0.92
  return CAPITAL.test(letter) ? 0.73 : 0.62
}

/** Estimates the width of a text in ems. */
const emsOf = (text: string) => [...text].reduce((width, letter) => width + widthOf(letter), 0)

/**
 * Returns the font size at which a text fits into one line of `width`, between `smallest` and `largest`. All values are in design units
 * (`rpx`).
 */
export const sizeToFit = (text: string, width: number, largest: number, smallest = 22) =>
  Math.max(smallest, Math.min(largest, width / emsOf(text)))

/** Returns the font size at which a text fits into two lines without breaking a word. */
export const sizeToWrap = (text: string, width: number, largest: number) =>
  Math.min(sizeToFit(text, width * 1.7, largest), ...text.split(' ').map((word) => sizeToFit(word, width, largest)))
