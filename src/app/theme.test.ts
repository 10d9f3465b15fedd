/*
 * Reads the colours from the style sheet's text and checks that each text colour stands out enough
 * from its backgrounds. A gradient used as a background is tested at each of its colours.
 */
import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

const theme = readFileSync('src/app/theme.css', 'utf8')

/** Returns the colour of a variable, or all colours of its gradient. */
const coloursOf = (name: string) => new RegExp(`--${name}: (.+);`).exec(theme)![1]!.match(/#\w+/g)!

function luminance(colour: string) {
  // Doubles the digits of a short colour: `#fa0` becomes `#ffaa00`. The `#` isn't matched by `\w`.
  const digits = colour.length === 4 ? colour.replace(/\w/g, '$&$&') : colour
  const light = digits.match(/\w\w/g)!.map((pair) => parseInt(pair, 16) / 255)
  const [red, green, blue] = light.map((part) => (part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4))
  return 0.2126 * red! + 0.7152 * green! + 0.0722 * blue!
}

function contrast(...colours: [string, string]) {
  const levels = colours.map((colour) => luminance(colour) + 0.05)
  // The order of the colours doesn't matter. Black and white give 1.05 / 0.05 = 21.
  return Math.max(...levels) / Math.min(...levels)
}

test.each([
  ...['text', 'text-soft', 'accent', 'good', 'bad', 'warm-text'].map((text) => [text, ['card', 'ground', 'accent-soft']] as const),
  ['on-warm', ['warm']] as const,
  ['card', ['accent-face', 'warm-face']] as const,
])('text in the colour %s is readable on %j', (text, backgrounds) => {
  for (const background of backgrounds.flatMap(coloursOf))
    expect(contrast(coloursOf(text)[0]!, background), background).toBeGreaterThanOrEqual(4.5)
})
