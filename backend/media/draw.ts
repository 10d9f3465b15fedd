import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'

/** Functions that draw a picture as SVG, by the picture's path on the file hosts. */
export type Pictures = Record<string, () => string>

export const svg = (width: number, height: number, body: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${body}</svg>`

type Emojis = Record<string, { body: string }>

let emojis: Emojis | undefined
/** Reads the large file with all emojis when the first one is drawn, not when the server starts. */
const loadEmojis = () =>
  (emojis ??= (
    JSON.parse(readFileSync(createRequire(import.meta.url).resolve('@iconify-json/fluent-emoji-flat/icons.json'), 'utf8')) as {
      icons: Emojis
    }
  ).icons)

export const hasEmoji = (name: string) => Object.hasOwn(loadEmojis(), name)

/** Draws an emoji, such as "red-apple". Its upper left corner is at (x, y). */
export function emoji(name: string, x = 0, y = 0, size = 32) {
  if (!hasEmoji(name)) throw new Error(`there is no emoji "${name}"`)
  return `<g transform="translate(${x} ${y}) scale(${size / 32})">${loadEmojis()[name]!.body}</g>`
}
