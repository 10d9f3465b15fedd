/*
 * Supplies the shared QR poster with the background, the code request and the layout for course
 * invitations.
 */
import { createCourseGoodsLink } from '@/api/qrCodes'
import { getOssImageUrl } from '@/http/hosts'
import { useQrPoster } from '@/shared/invitation/useQrPoster'
import { getWindowWidthPx } from '@/shared/screen/system'
import { posterSizeFor, resolvePosterQrRect } from './posterLayout'

const POSTER_BG_URL = getOssImageUrl('images/me/courseGoods/poster.png')

/** The poster with which a parent invites others to the courses. */
export function useCourseGoodsInvitePoster(canvasId: string) {
  // Read once, so that the poster's size and the position of the code rest on the same scale.
  const windowWidth = getWindowWidthPx()
  return useQrPoster({
    canvas: canvasId,
    fetchCode: createCourseGoodsLink,
    background: POSTER_BG_URL,
    size: () => posterSizeFor(windowWidth),
    exactSize: true,
    draw(pen, qr) {
      // With a width of 375 the scale is 0.5, so the code's 168 rpx become 84 px.
      const { qrX, qrY, qrSize } = resolvePosterQrRect(pen.height, windowWidth / 750)
      pen.picture(qr, qrX, qrY, qrSize, qrSize)
    },
  })
}
