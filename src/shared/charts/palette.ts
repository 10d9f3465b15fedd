/** Red, green and blue, 0 to 255. */
type Rgb = [number, number, number]
/** Hue, saturation and lightness, 0 to 1. */
type Hsl = [number, number, number]

/**
 * The first entry must be a six-digit hex colour, as generateColors falls back on it when its
 * model can't be read.
 */
const BASE_COLORS = ['#5470c6', '#91cc75', '#fac858', '#ee6666', '#73c0de', '#3ba272', '#fc8452', '#9a60b4', '#ea7ccc']

/**
 * Needs "#" and six hex digits in either case: "#5470c6" gives 84, 112 and 198, while "#fff" gives
 * null.
 */
export function hexToRgb(text: string) {
  const channels = /^#([\da-f]{2})([\da-f]{2})([\da-f]{2})$/i.exec(text)?.slice(1)
  return channels ? (channels.map((digits) => parseInt(digits, 16)) as Rgb) : null
}

export const rgbToHex = (...channels: Rgb) => `#${channels.map((channel) => channel.toString(16).padStart(2, '0')).join('')}`

function rgbToHsl(...channels: Rgb): Hsl {
  const [r, g, b] = channels.map((channel) => channel / 255) as Rgb
  const [max, min] = [Math.max(r, g, b), Math.min(r, g, b)]
  const lightness = (max + min) / 2
  const spread = max - min
  // Grey has no hue, and a spread of 0 would make the divisions below fail.
  if (!spread) return [0, 0, lightness]
  // Counts the hue in sixths of the colour circle, from 4 if blue is the largest channel. For 84,
  // 112, 198 this gives -28 / 114 + 4, about 3.75, so the hue is about 0.63.
  let sixths = (r - g) / spread + 4
  if (max === r) sixths = (g - b) / spread + (g < b ? 6 : 0)
  else if (max === g) sixths = (b - r) / spread + 2
  return [sixths / 6, spread / (lightness > 0.5 ? 2 - max - min : max + min), lightness]
}

function hslToRgb(...[hue, saturation, lightness]: Hsl) {
  const high = lightness < 0.5 ? lightness * (1 + saturation) : lightness + saturation - lightness * saturation
  const low = 2 * lightness - high
  function channel(turn: number) {
    if (turn < 1 / 6) return low + (high - low) * 6 * turn
    if (turn < 1 / 2) return high
    return turn < 2 / 3 ? low + (high - low) * (2 / 3 - turn) * 6 : low
  }
  // The remainder of a negative number is negative in JavaScript, so 1 is added first.
  return [1 / 3, 0, -1 / 3].map((shift) => Math.round(255 * channel((hue + shift + 1) % 1))) as Rgb
}

/** Returns a random colour that is similar to the given one, but neither dark nor grey. */
function adjustColor(color: Rgb) {
  const [hue, saturation, lightness] = rgbToHsl(...color)
  const vary = (share: number) => Math.min(1, Math.max(0.5, share + (Math.random() - 0.5) * 0.2))
  return hslToRgb((hue + Math.random() * 0.2) % 1, vary(saturation), vary(lightness))
}

/** Returns the base colours and, if `numColors` is larger, random ones. All are different. */
export function generateColors(numColors: number, baseColors = BASE_COLORS) {
  const colors = new Set(baseColors)
  while (colors.size < numColors) {
    // Colours that were added earlier can be models, too. A result that the set already has
    // doesn't raise its size, so the loop draws again.
    const model = [...colors][Math.floor(Math.random() * colors.size)]!
    colors.add(rgbToHex(...adjustColor(hexToRgb(model) ?? hexToRgb(BASE_COLORS[0]!)!)))
  }
  return [...colors]
}
