import icons from '@iconify-json/fluent-emoji-flat/icons.json' with { type: 'json' }

/** Drawings by their path in the asset store. */
export type Pictures = Record<string, () => string>

export const svg = (width: number, height: number, body: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${body}</svg>`

const drawings = icons.icons as Record<string, { body: string }>
export const hasDrawing = (name: string) => name in drawings

/** One of the set's coloured drawings, `size` wide, placed at (x, y). */
export const emoji = (name: string, x = 0, y = 0, size = 32) =>
  `<g transform="translate(${x} ${y}) scale(${size / 32})">${(drawings[name] ?? drawings['sparkles'])!.body}</g>`
