import { createRequire } from 'node:module'
import { buffer } from 'node:stream/consumers'

/* What is printed: A4 pages of headings, paragraphs and tables, in Chinese and English. */

const FONTS = {
  plain: '@fontsource/noto-sans-sc/files/noto-sans-sc-chinese-simplified-400-normal.woff',
  bold: '@fontsource/noto-sans-sc/files/noto-sans-sc-chinese-simplified-700-normal.woff',
  /** No Chinese font has the phonetic symbols, and this one has no Chinese. */
  phonetic: 'dejavu-fonts-ttf/ttf/DejaVuSans.ttf',
}
const COLOURS = { text: '#23272f', soft: '#666d7a', accent: '#0166cf', line: '#d5deea', band: '#e3f1ff' }

/** Lengths are points. */
const MARGIN = 50
const CELL_PADDING = { x: 8, y: 6 }

export interface TextStyle {
  font?: keyof typeof FONTS
  size?: number
  colour?: keyof typeof COLOURS
  align?: 'left' | 'center'
  /** Of all lines. */
  indent?: number
  /** Room below. */
  gap?: number
}

export interface Column extends Pick<TextStyle, 'font' | 'align' | 'colour'> {
  title: string
  /** Its part of the width, against the other columns'. */
  share: number
}

/** Writes from the top downwards and takes a new page when one is full. */
class Paper {
  constructor(private readonly pdf: PDFKit.PDFDocument) {}

  private get width() {
    return this.pdf.page.width - 2 * MARGIN
  }

  private use({ font = 'plain', size = 11, colour = 'text' }: TextStyle) {
    return this.pdf.font(font).fontSize(size).fillColor(COLOURS[colour])
  }

  /** The head of the first page. */
  title(text: string, below = '') {
    this.paragraph(text, { font: 'bold', size: 20, align: 'center', gap: below ? 0 : 16 })
    if (below) this.paragraph(below, { colour: 'soft', align: 'center', gap: 16 })
  }

  heading(text: string) {
    this.keepTogether(90)
    this.pdf.y += 8
    this.paragraph(text, { font: 'bold', size: 13, colour: 'accent' })
  }

  paragraph(text: string, style: TextStyle = {}) {
    const { align, indent = 0, gap = 6 } = style
    this.use(style).text(text, MARGIN + indent, this.pdf.y, { width: this.width - indent, align, lineGap: 2 })
    this.pdf.y += gap
  }

  /** Takes a new page unless `height` still fits on this one. Gives whether it did. */
  keepTogether(height: number) {
    const isFull = this.pdf.y + height > this.pdf.page.maxY()
    if (isFull) this.newPage()
    return isFull
  }

  newPage() {
    this.pdf.addPage()
  }

  /** No row is cut by the end of a page, and each page repeats the head. */
  table(columns: Column[], rows: string[][]) {
    const unit = this.width / columns.reduce((sum, { share }) => sum + share, 0)
    const textWidth = ({ share }: Column) => share * unit - 2 * CELL_PADDING.x
    const measure = (text: string, column: Column) => this.use(column).heightOfString(text || ' ', { width: textWidth(column) })
    const heightOf = (cells: string[], styles: Column[]) =>
      Math.max(...styles.map((column, index) => measure(cells[index] ?? '', column))) + 2 * CELL_PADDING.y

    const writeRow = (cells: string[], styles: Column[], height: number) => {
      const top = this.pdf.y
      let left = MARGIN
      for (const [index, column] of styles.entries()) {
        const text = cells[index] ?? ''
        const y = top + (height - measure(text, column)) / 2
        this.use(column).text(text, left + CELL_PADDING.x, y, { width: textWidth(column), align: column.align })
        left += column.share * unit
      }
      this.pdf.y = top + height
      this.pdf.moveTo(MARGIN, this.pdf.y).lineTo(left, this.pdf.y).lineWidth(0.5).stroke(COLOURS.line)
    }
    const writeHead = () => {
      const titles = columns.map(({ title }) => title)
      const styles = columns.map((column): Column => ({ ...column, font: 'bold', colour: 'accent' }))
      const height = heightOf(titles, styles)
      this.pdf.rect(MARGIN, this.pdf.y, this.width, height).fill(COLOURS.band)
      writeRow(titles, styles, height)
    }

    writeHead()
    for (const cells of rows) {
      const height = heightOf(cells, columns)
      if (this.keepTogether(height)) writeHead()
      writeRow(cells, columns, height)
    }
    this.pdf.y += 12
  }

  /** Once everything is written. */
  numberPages() {
    const { count } = this.pdf.bufferedPageRange()
    for (let index = 0; index < count; index++) {
      this.pdf.switchToPage(index)
      // Text in the margin would otherwise begin a new page.
      this.pdf.page.margins.bottom = 0
      this.pdf.y = this.pdf.page.height - MARGIN + 12
      this.paragraph(`Lumetta  ${index + 1} / ${count}`, { size: 9, colour: 'soft', align: 'center' })
    }
  }
}

/** A PDF as an endpoint's answer. The library and its fonts are loaded by the first one, not when the server starts. */
export async function printPdf(title: string, write: (paper: Paper) => void) {
  const { default: PDFDocument } = await import('pdfkit')
  const pdf = new PDFDocument({ size: 'A4', margin: MARGIN, bufferPages: true, info: { Title: title, Author: 'Lumetta' } })
  const { resolve } = createRequire(import.meta.url)
  for (const [name, file] of Object.entries(FONTS)) pdf.registerFont(name, resolve(file))

  const paper = new Paper(pdf)
  write(paper)
  paper.numberPages()
  pdf.end()
  return new Response(new Uint8Array(await buffer(pdf)), { headers: { 'content-type': 'application/pdf' } })
}
