import { getAvatarUrl } from '@/shared/account/avatar'

interface TextStyle {
  size: number
  color: string
  align?: 'left' | 'center' | 'right'
  weight?: number
  /** A text that is wider is drawn smaller, or cut with "…" if it would become too small. */
  maxWidth?: number
}

/** If the promise resolves with undefined, the picture is left out. If it rejects, so does `commit`. */
type LoadPicture = (url: string) => Promise<HTMLImageElement | undefined>
/** Draws one element. Receives its picture, if it has one that could be loaded. */
type Step = (picture: HTMLImageElement | undefined) => void

/** The smallest size of a text that exceeds `maxWidth`, as a part of its normal size. */
const MIN_SIZE_RATIO = 0.75

const FONTS = "-apple-system, 'PingFang SC', 'Microsoft YaHei', 'Noto Sans CJK SC', system-ui, sans-serif"
const fontOf = ({ size, weight = 400 }: Pick<TextStyle, 'size' | 'weight'>) => `${weight} ${size}px ${FONTS}`

/** Begins a path along a rectangle with rounded corners, to be filled or clipped. */
export function outlineBox(context: CanvasRenderingContext2D, x: number, y: number, width: number, height: number, radius: number) {
  const [right, bottom] = [x + width, y + height]
  context.beginPath()
  context.moveTo(x + radius, y)
  context.lineTo(right - radius, y)
  context.quadraticCurveTo(right, y, right, y + radius)
  context.lineTo(right, bottom - radius)
  context.quadraticCurveTo(right, bottom, right - radius, bottom)
  context.lineTo(x + radius, bottom)
  context.quadraticCurveTo(x, bottom, x, bottom - radius)
  context.lineTo(x, y + radius)
  context.quadraticCurveTo(x, y, x + radius, y)
  context.closePath()
}

/**
 * Draws a poster, in design units. Its methods only record what to draw and begin to load the pictures. `commit` then draws everything
 * at once, in the order of the calls, so that the canvas never shows half a poster.
 */
export class PosterPen {
  private readonly steps: { step: Step; picture?: Promise<HTMLImageElement | undefined> }[] = []

  constructor(
    private readonly context: CanvasRenderingContext2D,
    private readonly load: LoadPicture,
    readonly width: number,
    readonly height: number,
    /** CSS pixels per design unit. Only `px` uses it. */
    private readonly scale: number,
  ) {}

  /** Converts a length from CSS pixels to design units. */
  px = (length: number) => length / this.scale

  fill(color: string) {
    this.draw((context) => {
      context.fillStyle = color
      context.fillRect(0, 0, this.width, this.height)
    })
  }

  picture(url: string, x: number, y: number, width: number, height: number) {
    this.steps.push({ step: (picture) => picture && this.context.drawImage(picture, x, y, width, height), picture: this.load(url) })
  }

  /** Draws a person's picture, or the default avatar if it can't be loaded, in a circle around (`x`, `y`). */
  avatar(imagePath: string | null | undefined, x: number, y: number, diameter: number) {
    const picture = this.load(getAvatarUrl(imagePath)).then((loaded) => loaded ?? this.load(getAvatarUrl()))
    const step: Step = (loaded) => {
      if (!loaded) return
      const { context } = this
      context.save()
      context.beginPath()
      context.arc(x, y, diameter / 2, 0, 2 * Math.PI)
      context.clip()
      // Fills the circle with the middle of a photo that is not square.
      const zoom = diameter / Math.min(loaded.width, loaded.height)
      const [width, height] = [loaded.width * zoom, loaded.height * zoom]
      context.drawImage(loaded, x - width / 2, y - height / 2, width, height)
      context.restore()
    }
    this.steps.push({ step, picture })
  }

  /** `x` is the left end, the centre or the right end of the text, as `align` says. `y` is its baseline. */
  text(text: string | number, x: number, y: number, style: TextStyle) {
    this.draw((context) => {
      const { shownText, size } = this.fitToWidth(String(text), style)
      context.font = fontOf({ ...style, size })
      context.fillStyle = style.color
      context.textAlign = style.align ?? 'left'
      context.fillText(shownText, x, y)
    })
  }

  private fitToWidth(text: string, { size, weight, maxWidth = Infinity }: TextStyle) {
    const ratio = maxWidth / this.textWidth(text, size, weight)
    if (ratio >= MIN_SIZE_RATIO) return { shownText: text, size: size * Math.min(1, ratio) }
    // An emoji may consist of several characters, and must not be cut in the middle.
    const letters = Array.from(new Intl.Segmenter().segment(text), ({ segment }) => segment)
    const cutText = () => `${letters.join('')}…`
    while (letters.length && this.textWidth(cutText(), size * MIN_SIZE_RATIO, weight) > maxWidth) letters.pop()
    return { shownText: cutText(), size: size * MIN_SIZE_RATIO }
  }

  textWidth(text: string | number, size: number, weight?: number) {
    this.context.font = fontOf({ size, weight })
    return this.context.measureText(String(text)).width
  }

  box(x: number, y: number, width: number, height: number, { radius = 0, color }: { radius?: number; color: string }) {
    this.draw((context) => {
      outlineBox(context, x, y, width, height, radius)
      context.fillStyle = color
      context.fill()
    })
  }

  disc(x: number, y: number, radius: number, color: string) {
    this.draw((context) => {
      context.beginPath()
      context.arc(x, y, radius, 0, 2 * Math.PI)
      context.fillStyle = color
      context.fill()
    })
  }

  /** Draws a star around (`x`, `y`). One of its points is at the top. */
  star(x: number, y: number, radius: number, color: string, points = 5) {
    this.draw((context) => {
      context.beginPath()
      for (let corner = 0; corner < 2 * points; corner++) {
        const distance = corner % 2 ? radius / 2 : radius
        const angle = (Math.PI / points) * corner - Math.PI / 2
        context.lineTo(x + distance * Math.cos(angle), y + distance * Math.sin(angle))
      }
      context.closePath()
      context.fillStyle = color
      context.fill()
    })
  }

  /** Draws anything else on the canvas, in design units. */
  draw(step: (context: CanvasRenderingContext2D) => void) {
    this.steps.push({ step: () => step(this.context) })
  }

  /**
   * Draws the poster when all pictures have loaded or failed, unless `canDraw` returns false by then. Returns whether it was drawn with
   * all its pictures.
   */
  async commit(canDraw: () => boolean = () => true) {
    const pictures = await Promise.all(this.steps.map(({ picture }) => picture))
    if (!canDraw()) return false
    this.context.clearRect(0, 0, this.width, this.height)
    this.steps.forEach(({ step }, index) => step(pictures[index]))
    return this.steps.every(({ picture }, index) => !picture || pictures[index])
  }
}
