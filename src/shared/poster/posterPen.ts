import { getAvatarUrl } from '@/shared/account/avatar'

interface TextStyle {
  size: number
  color: string
  align?: 'left' | 'center' | 'right'
  weight?: number
  /** The widest that the text may be: a long one is drawn smaller, and a very long one ends in "…". */
  room?: number
}

type LoadPicture = (url: string) => Promise<HTMLImageElement | undefined>
type Step = (picture: HTMLImageElement | undefined) => void

/** Part of its size that a text keeps at least. */
const SMALLEST = 0.75

const FONTS = "-apple-system, 'PingFang SC', 'Microsoft YaHei', 'Noto Sans CJK SC', system-ui, sans-serif"
const fontOf = ({ size, weight = 400 }: Pick<TextStyle, 'size' | 'weight'>) => `${weight} ${size}px ${FONTS}`

/** Begins a path: a rectangle whose corners are curves towards the corner point. */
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
 * Takes down a drawing in design units, step by step. Pictures load meanwhile; `commit` then paints
 * everything in the order given, so the canvas never shows half a poster.
 */
export class PosterPen {
  private readonly steps: { step: Step; picture?: Promise<HTMLImageElement | undefined> }[] = []

  constructor(
    private readonly context: CanvasRenderingContext2D,
    private readonly load: LoadPicture,
    readonly width: number,
    readonly height: number,
    /** Phone pixels to a design unit. */
    private readonly scale: number,
  ) {}

  /** A length in phone pixels, which does not grow with the window. */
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

  /** A person's picture in a circle around (`x`, `y`). */
  avatar(imagePath: string | null | undefined, x: number, y: number, diameter: number) {
    const standard = getAvatarUrl()
    const picture = this.load(getAvatarUrl(imagePath)).then((loaded) => loaded ?? this.load(standard))
    const step: Step = (loaded) => {
      if (!loaded) return
      const { context } = this
      context.save()
      context.beginPath()
      context.arc(x, y, diameter / 2, 0, 2 * Math.PI)
      context.clip()
      // A photo is seldom square: it covers the circle and keeps its proportions.
      const zoom = diameter / Math.min(loaded.width, loaded.height)
      const [width, height] = [loaded.width * zoom, loaded.height * zoom]
      context.drawImage(loaded, x - width / 2, y - height / 2, width, height)
      context.restore()
    }
    this.steps.push({ step, picture })
  }

  /** `x` is the text's start, centre or end, by its alignment; `y` its baseline. */
  text(text: string | number, x: number, y: number, style: TextStyle) {
    this.draw((context) => {
      const { shown, size } = this.fit(String(text), style)
      context.font = fontOf({ ...style, size })
      context.fillStyle = style.color
      context.textAlign = style.align ?? 'left'
      context.fillText(shown, x, y)
    })
  }

  private fit(text: string, { size, weight, room = Infinity }: TextStyle) {
    const part = room / this.textWidth(text, size, weight)
    if (part >= SMALLEST) return { shown: text, size: size * Math.min(1, part) }
    // What looks like one letter, as most emoji do, may be several characters.
    const letters = Array.from(new Intl.Segmenter().segment(text), ({ segment }) => segment)
    const cut = () => `${letters.join('')}…`
    while (letters.length && this.textWidth(cut(), size * SMALLEST, weight) > room) letters.pop()
    return { shown: cut(), size: size * SMALLEST }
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

  /** A star around (`x`, `y`) with one point straight up. */
  star(x: number, y: number, radius: number, color: string, points = 5) {
    this.draw((context) => {
      context.beginPath()
      for (let corner = 0; corner < 2 * points; corner++) {
        const reach = corner % 2 ? radius / 2 : radius
        const angle = (Math.PI / points) * corner - Math.PI / 2
        context.lineTo(x + reach * Math.cos(angle), y + reach * Math.sin(angle))
      }
      context.closePath()
      context.fillStyle = color
      context.fill()
    })
  }

  /** Anything else that a canvas can draw, in design units. */
  draw(step: (context: CanvasRenderingContext2D) => void) {
    this.steps.push({ step: () => step(this.context) })
  }

  /** Paints once every picture is there or has failed. Gives whether none is missing. */
  async commit(mayPaint: () => boolean = () => true) {
    const pictures = await Promise.all(this.steps.map(({ picture }) => picture))
    if (!mayPaint()) return false
    this.context.clearRect(0, 0, this.width, this.height)
    this.steps.forEach(({ step }, index) => step(pictures[index]))
    return this.steps.every(({ picture }, index) => !picture || pictures[index])
  }
}
