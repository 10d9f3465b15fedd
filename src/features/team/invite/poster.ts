import type { PosterPen } from '@/shared/poster/posterPen'

/** The size of the background picture. Lengths on the poster are given at this size, and scaled. */
const DESIGN = { width: 640, height: 1141 }
const INK = '#333333'

/** Returns the sizes of the poster, the card around it and its button, in pixels. A tablet limits their widths. */
export function posterGeometry(windowWidth: number, isTablet: boolean) {
  const widthOf = (rpx: number, tabletShare: number, maxTabletWidth: number) =>
    isTablet ? Math.min(Math.round(windowWidth * tabletShare), maxTabletWidth) : Math.round((windowWidth * rpx) / 750)
  const width = widthOf(640, 0.58, 580)
  const scaled = (length: number) => Math.round((width * length) / DESIGN.width)
  return {
    width,
    height: scaled(DESIGN.height),
    cardWidth: widthOf(680, 0.62, 620),
    buttonWidth: widthOf(480, 0.48, 440),
    qrSize: scaled(200),
    belowQr: scaled(66),
    fontSize: scaled(22),
    belowCode: scaled(10),
    lineGap: scaled(10),
  }
}

type Geometry = ReturnType<typeof posterGeometry>
type Pen = Pick<PosterPen, 'picture' | 'box' | 'text' | 'textWidth'>

/** Draws a white band under the QR code, with the text "扫一扫加入Lumetta" and the referral code. */
function drawInviteCodeOnPoster(pen: Pen, { width, height, belowQr, belowCode, fontSize: size, lineGap }: Geometry, code: string) {
  const bandTop = height - belowQr
  const codeLine = height - belowCode
  const scanLine = Math.max(codeLine - size - lineGap, bandTop + size)
  pen.box(0, bandTop, width, Math.max(belowQr, 1), { color: '#FFFFFF' })
  pen.text('扫一扫加入Lumetta', width / 2, scanLine, { size, color: INK, align: 'center' })

  const label = '推荐码：'
  const labelWidth = pen.textWidth(label, size)
  const start = (width - labelWidth - pen.textWidth(code, size)) / 2
  pen.text(label, start, codeLine, { size, color: INK })
  // Drawn twice, slightly shifted, the code looks bold in any font.
  for (const shift of [0, 0.6]) pen.text(code, start + labelWidth + shift, codeLine, { size, color: INK })
}

export function drawInvitation(pen: Pen, geometry: Geometry, qr: string, code: string) {
  const { width, height, qrSize, belowQr } = geometry
  pen.picture(qr, (width - qrSize) / 2, height - belowQr - qrSize, qrSize, qrSize)
  if (code) drawInviteCodeOnPoster(pen, geometry, code)
}
