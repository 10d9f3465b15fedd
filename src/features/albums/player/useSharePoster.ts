/*
 * Draws a share poster with an album's cover and a QR code, and controls its opening, saving and
 * closing. The layout lengths give both the canvas height and the positions, so the two must
 * change together. Opening and saving share a close timer, and a counter tells a late drawing
 * result from the current one.
 */
import { getOssImageUrl } from '@/http/hosts'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { usePoster } from '@/shared/poster/poster'
import type { PosterPen } from '@/shared/poster/posterPen'

/** The QR code on the posters of all albums. It leads to the app. */
export const DEFAULT_SHARE_QR_IMAGE = getOssImageUrl('images/home/default_inviter.jpg')

export const POSTER_TEXTS = {
  heading: 'Lumetta带你一起练',
  slogan: '免费观看原版动画，培养英语语感',
  invitation: '扫码加入Lumetta',
  promise: '单词不费力，考试更给力',
  pill: '长按识别二维码',
}

const SHARE_POSTER_W_RPX = 622
const SHARE_POSTER_LAYOUT = {
  pad: 32,
  headExtra: 8,
  titleBlock: 44,
  subtitleGap: 28,
  coverH: 314,
  afterCoverGap: 28,
  footerH: 176,
  bottomPad: 36,
}
/**
 * The lengths add up to 32 + 8 + 44 + 28 + 314 + 28 + 176 + 36 = 666.
 */
const SHARE_POSTER_LAYOUT_HEIGHT_RPX = Object.values(SHARE_POSTER_LAYOUT).reduce((sum, length) => sum + length)
const QR_SIZE = 152
const CLOSE_AFTER_MS = 1000

function composeSharePoster(pen: PosterPen, cover: string) {
  const { pad, headExtra, titleBlock, subtitleGap, coverH, afterCoverGap, footerH } = SHARE_POSTER_LAYOUT
  const { width } = pen
  const heading = pad + headExtra
  const coverTop = heading + titleBlock + subtitleGap
  // With these lengths, the heading is at 40, the cover at 112 and the footer at 112 + 314 + 28 =
  // 454.
  const footer = coverTop + coverH + afterCoverGap
  pen.fill('#f3f7fc')
  pen.text(POSTER_TEXTS.heading, width / 2, heading, { size: 34, color: '#222222', align: 'center' })
  pen.text(POSTER_TEXTS.slogan, width / 2, heading + titleBlock, { size: 24, color: '#8a8a8a', align: 'center' })
  pen.picture(cover, pad, coverTop, width - 2 * pad, coverH)
  pen.text(POSTER_TEXTS.invitation, pad, footer + 36, { size: 30, color: '#222222' })
  pen.text(POSTER_TEXTS.promise, pad, footer + 76, { size: 24, color: '#888888' })
  pen.box(pad, footer + 100, 220, 44, { color: '#e8f3ff' })
  pen.text(POSTER_TEXTS.pill, pad + 110, footer + 100 + 0.62 * 44, { size: 22, color: '#017af6', align: 'center' })
  // Centred in the footer's height: 454 + (176 - 152) / 2 = 466.
  pen.picture(DEFAULT_SHARE_QR_IMAGE, width - pad - QR_SIZE, footer + (footerH - QR_SIZE) / 2, QR_SIZE, QR_SIZE)
}

export function useSharePoster(cover: () => string) {
  const page = usePage()
  const poster = usePoster(
    { width: SHARE_POSTER_W_RPX, height: SHARE_POSTER_LAYOUT_HEIGHT_RPX },
    (pen) => composeSharePoster(pen, cover()),
    {
      canvas: 'albumSharePosterCanvas',
      needsPictures: true,
      cancelsOnClose: true,
      texts: { drawing: '海报生成中...', save: '长按保存海报', saved: '已保存到相册', saveFailed: '保存失败，请检查权限' },
    },
  )
  let closeTimer: ReturnType<typeof page.after>
  let latestOpening = 0

  async function openSharePoster() {
    if (poster.shown) return
    // A poster that was saved, closed and opened again within a second would otherwise be closed
    // by the old timer.
    clearTimeout(closeTimer)
    const opening = ++latestOpening
    const drawn = await poster.open()
    // Only the newest opening may report a failure. An older one could end after the user has
    // closed the poster and opened it again, and would close the new one.
    if (drawn || opening !== latestOpening || !poster.shown || !page.alive) return
    console.error('打开分享海报失败')
    poster.close()
  }

  async function saveSharePoster() {
    if (poster.busy) toast('生成中...')
    else if (await poster.save()) closeTimer = page.after(CLOSE_AFTER_MS, poster.close)
  }

  return { poster, openSharePoster, saveSharePoster }
}
