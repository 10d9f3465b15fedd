import icons from '@iconify-json/fluent-emoji-flat/icons.json' with { type: 'json' }

/** Drawings by their path in the asset store. */
export type Pictures = Record<string, () => string>

export const svg = (width: number, height: number, body: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${body}</svg>`

const drawings = icons.icons as Record<string, { body: string }>

/** One of the set's coloured drawings, `size` wide, placed at (x, y). */
export const emoji = (name: string, x = 0, y = 0, size = 32) =>
  `<g transform="translate(${x} ${y}) scale(${size / 32})">${(drawings[name] ?? drawings['sparkles'])!.body}</g>`

const pictures: Pictures = {
  'data/pomelind/wx_bg/left-crow.png': () => arrow('#2B2627'),
  'data/pomelind/wx_bg/left-crow-1.png': () => arrow('#ffffff'),
}

const arrow = (colour: string) =>
  svg(
    40,
    40,
    `<path d="M26 6 12 20l14 14" fill="none" stroke="${colour}" stroke-width="4" stroke-linecap="round" stroke-linejoin="round"/>`,
  )

/** No address stays without a picture: what has no drawing of its own gets a plain one. */
export const drawPicture = (path: string) => pictures[path]?.() ?? svg(120, 120, emoji('sparkles', 20, 20, 80))
