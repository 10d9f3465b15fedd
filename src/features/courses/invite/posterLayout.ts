/**
 * Turns design measures in rpx, of which a window is 750 wide, into whole pixels for the poster
 * and its QR code.
 */
const POSTER_WIDTH_RPX = 640
const POSTER_HEIGHT_RPX = 1141

/** The position of the frame for the QR code in the background picture. */
const POSTER_QR_ZONE = { leftRpx: 408, widthRpx: 196, sizeRpx: 168, bottomRpx: 48 }

export function posterSizeFor(windowWidth: number) {
  const px = (rpx: number) => Math.round((windowWidth * rpx) / 750)
  const width = px(POSTER_WIDTH_RPX)
  // The height follows from the rounded width, which keeps the picture's proportions: 320 px gives
  // 570.5, rounded to 571.
  return { width, height: Math.round((width * POSTER_HEIGHT_RPX) / POSTER_WIDTH_RPX), cardWidth: px(680), buttonWidth: px(480) }
}

export function resolvePosterQrRect(posterHeight: number, pxPerRpx: number) {
  const px = (rpx: number) => Math.round(rpx * pxPerRpx)
  const { leftRpx, widthRpx, sizeRpx, bottomRpx } = POSTER_QR_ZONE
  const qrSize = px(sizeRpx)
  return { qrX: px(leftRpx) + Math.round((px(widthRpx) - qrSize) / 2), qrY: posterHeight - px(bottomRpx) - qrSize, qrSize }
}
