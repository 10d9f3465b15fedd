const NARROW = /[fijlrt .,;'()-]/
const WIDE = /[mwMW@]/
const CAPITAL = /[A-HK-Z&]/

function widthOf(letter: string) {
  if (letter > '\u2e7f') return 1
  if (NARROW.test(letter)) return 0.38
  if (WIDE.test(letter)) return 0.92
  return CAPITAL.test(letter) ? 0.73 : 0.62
}

/** About how wide a text is, measured in its own type size. */
const ems = (text: string) => [...text].reduce((width, letter) => width + widthOf(letter), 0)

/** The type size, in design units, at which a text fits into one line of `width`, as far as it stays legible. */
export const sizeToFit = (text: string, width: number, largest: number, smallest = 22) =>
  Math.max(smallest, Math.min(largest, width / ems(text)))

/** The same for a text that may take two lines, broken between its words only. */
export const sizeToWrap = (text: string, width: number, largest: number) =>
  Math.min(sizeToFit(text, width * 1.7, largest), ...text.split(' ').map((word) => sizeToFit(word, width, largest)))
