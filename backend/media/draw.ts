import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'

/** Drawings by their path in the asset store. */
export type Pictures = Record<string, () => string>

export const svg = (width: number, height: number, body: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${body}</svg>`

type Drawings = Record<string, { body: string }>

let loaded: Drawings | undefined
/** The whole set is large: it is read when the first picture is drawn, not when the server starts. */
const drawings = () =>
  (loaded ??= (
    JSON.parse(readFileSync(createRequire(import.meta.url).resolve('@iconify-json/fluent-emoji-flat/icons.json'), 'utf8')) as {
      icons: Drawings
    }
  ).icons)

export const hasDrawing = (name: string) => Object.hasOwn(drawings(), name)

/** One of the set's coloured drawings, `size` wide, placed at (x, y). */
export function emoji(name: string, x = 0, y = 0, size = 32) {
  if (!hasDrawing(name)) throw new Error(`the set has no drawing "${name}"`)
  return `<g transform="translate(${x} ${y}) scale(${size / 32})">${drawings()[name]!.body}</g>`
}
