import { createRequire } from 'node:module'
import { buffer } from 'node:stream/consumers'

/* PDFs for printing: A4 pages with headings, paragraphs and tables, in Chinese and English. */

const FONTS = {
  plain: '@fontsource/noto-sans-sc/files/noto-sans-sc-chinese-simplified-400-normal.woff',
  bold: '@fontsource/noto-sans-sc/files/noto-sans-sc-chinese-simplified-700-normal.woff',
  /** For phonetic symbols, which the two fonts above lack. This one has no Chinese characters. */
  phonetic: 'dejavu-fonts-ttf/ttf/DejaVuSans.ttf',
}
const COLOURS = { text: '#23272f', soft: '#666d7a', accent: '#0166cf', line: '#d5deea', band: '#e3f1ff' }

/* All lengths are in points. */
const MARGIN = 50
const CELL_PADDING = { x: 8, y: 6 }

export interface TextStyle {
  font?: keyof typeof FONTS
  size?: number
  colour?: keyof typeof COLOURS
  align?: 'left' | 'center'
  /** Indents all lines of the paragraph, not only the first. */
  indent?: number
  /** Space below the paragraph. */
  gap?: number
}

export interface Column extends Pick<TextStyle, 'font' | 'align' | 'colour'> {
  title: string
  /** Relative width: a column of 2 is twice as wide as one of 1. */
  share: number
}

/** Writes a document from top to bottom. Starts a new page when one is full. */
class Paper {
  constructor(private readonly pdf: PDFKit.PDFDocument) {}

  private get width() {
    return this.pdf.page.width - 2 * MARGIN
  }

  private setStyle({ font = 'plain', size = 11, colour = 'text' }: TextStyle) {
    return this.pdf.font(font).fontSize(size).fillColor(COLOURS[colour])
  }

  title(text: string, subtitle = '') {
    this.paragraph(text, { font: 'bold', size: 20, align: 'center', gap: subtitle ? 0 : 16 })
    if (subtitle) this.paragraph(subtitle, { colour: 'soft', align: 'center', gap: 16 })
  }

  heading(text: string) {
    this.ensureRoom(90)
    this.pdf.y += 8
    this.paragraph(text, { font: 'bold', size: 13, colour: 'accent' })
  }

  paragraph(text: string, style: TextStyle = {}) {
    const { align, indent = 0, gap = 6 } = style
    this.setStyle(style).text(text, MARGIN + indent, this.pdf.y, { width: this.width - indent, align, lineGap: 2 })
    this.pdf.y += gap
  }

  /** Starts a new page if this one has less than `height` left. Returns whether it did. */
  ensureRoom(height: number) {
    const isFull = this.pdf.y + height > this.pdf.page.maxY()
    if (isFull) this.newPage()
    return isFull
  }

  newPage() {
    this.pdf.addPage()
  }

  /** Writes a table. A row is never split between two pages, and each page repeats the column titles. */
  table(columns: Column[], rows: string[][]) {
    const unit = this.width / columns.reduce((sum, { share }) => sum + share, 0)
    const textWidth = ({ share }: Column) => share * unit - 2 * CELL_PADDING.x
    const measure = (text: string, column: Column) => this.setStyle(column).heightOfString(text || ' ', { width: textWidth(column) })
    const heightOf = (cells: string[], styles: Column[]) =>
      Math.max(...styles.map((column, index) => measure(cells[index] ?? '', column))) + 2 * CELL_PADDING.y

    const writeRow = (cells: string[], styles: Column[], height: number) => {
      const top = this.pdf.y
      let left = MARGIN
      for (const [index, column] of styles.entries()) {
        const text = cells[index] ?? ''
        const y = top + (height - measure(text, column)) / 2
        this.setStyle(column).text(text, left + CELL_PADDING.x, y, { width: textWidth(column), align: column.align })
        left += column.share * unit
      }
      this.pdf.y = top + height
      this.pdf.moveTo(MARGIN, this.pdf.y).lineTo(left, this.pdf.y).lineWidth(0.5).stroke(COLOURS.line)
    }
    const writeTitles = () => {
      const titles = columns.map(({ title }) => title)
      const styles = columns.map((column): Column => ({ ...column, font: 'bold', colour: 'accent' }))
      const height = heightOf(titles, styles)
      this.pdf.rect(MARGIN, this.pdf.y, this.width, height).fill(COLOURS.band)
      writeRow(titles, styles, height)
    }

    writeTitles()
    for (const cells of rows) {
      const height = heightOf(cells, columns)
      if (this.ensureRoom(height)) writeTitles()
      writeRow(cells, columns, height)
    }
    this.pdf.y += 12
  }

  /** Must be called last: it writes the number of pages on each page. */
  numberPages() {
    const { count } = this.pdf.bufferedPageRange()
    for (let index = 0; index < count; index++) {
      this.pdf.switchToPage(index)
      // The page number is in the bottom margin. With the margin in place, it would go to a new page.
      this.pdf.page.margins.bottom = 0
      this.pdf.y = this.pdf.page.height - MARGIN + 12
      this.paragraph(`Lumetta  ${index + 1} / ${count}`, { size: 9, colour: 'soft', align: 'center' })
    }
  }
}

/** Returns a PDF as the response to a request. The PDF library is only loaded when the first PDF is requested. */
export async function createPdfResponse(title: string, write: (paper: Paper) => void) {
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
