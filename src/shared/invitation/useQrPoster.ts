import { shallowReactive } from 'vue'
import { toLoginPage } from '@/http/login'
import { session } from '@/http/session'
import { canvasOf, exportCanvas, loadPicture } from '@/phone/canvas'
import { releaseFile } from '@/phone/files'
import { usePage } from '@/phone/pages'
import { saveToAlbum } from '@/phone/pictures'
import { hideLoading, showLoading, toast } from '@/phone/screen'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'
import { PosterPen } from '@/shared/poster/posterPen'
import { parseQrBase64 } from './qrPicture'

/** In CSS pixels. */
interface QrPosterSize {
  width: number
  height: number
  cardWidth: number
  buttonWidth: number
}

interface QrPosterOptions {
  canvas: string
  /** Requests the parent's QR code from the server. */
  fetchCode: () => Promise<unknown>
  /** The address of the background picture. */
  background: string
  size: () => QrPosterSize
  /** Draws on the background, in CSS pixels. `qr` is the address of the QR code's picture. */
  draw: (pen: PosterPen, qr: string) => void
  /** Saves the picture at its size in CSS pixels, not at `PIXEL_RATIO` times that size. */
  exactSize?: boolean
}

/** Canvas pixels per CSS pixel: the QR code must be sharp enough to be scanned from the screen. */
const PIXEL_RATIO = 3

export type QrPoster = ReturnType<typeof useQrPoster>

/**
 * Returns a poster that invites friends with the parent's QR code. `QrPosterModal` shows it. Unlike `usePoster`, it opens only when the
 * QR code has loaded, and can't be saved if a picture is missing.
 */
export function useQrPoster({ canvas: name, fetchCode, background, size: measure, draw, exactSize }: QrPosterOptions) {
  const page = usePage()
  const size = measure()
  let qr = ''
  /** The path of the finished picture. */
  let composedPath = ''

  function releasePicture() {
    if (composedPath) releaseFile(composedPath)
    composedPath = ''
  }
  page.atEnd(releasePicture)

  const compose = useSubmitOnce(async () => {
    try {
      const canvas = Object.assign(canvasOf(page, name), { width: size.width * PIXEL_RATIO, height: size.height * PIXEL_RATIO })
      const context = canvas.getContext('2d')!
      context.scale(PIXEL_RATIO, PIXEL_RATIO)
      const pen = new PosterPen(context, loadPicture, size.width, size.height, 1)
      pen.picture(background, 0, 0, size.width, size.height)
      draw(pen, qr)
      if (await pen.commit(() => page.alive)) composedPath = await exportCanvas(exactSize ? resizedCopy(canvas, size) : canvas)
    } catch (error) {
      console.error('合成海报失败', error)
      if (page.alive) toast('生成海报失败，请重试')
    }
  })

  const open = useSubmitOnce(async () => {
    // A guest has no QR code: the server would answer with an error message, which `parseQrBase64` would take for a picture.
    if (!session.token()) return toLoginPage()
    try {
      const picture = parseQrBase64(await fetchCode())
      if (!page.alive) return
      if (!picture) return toast('获取邀请二维码失败')
      qr = picture
      releasePicture()
      poster.shown = true
      void compose()
    } catch (error) {
      console.error('获取邀请二维码失败', error)
      if (page.alive) toast('获取邀请二维码失败，请稍后重试')
    }
  })

  const save = useSubmitOnce(async () => {
    if (!composedPath) await compose()
    if (!composedPath) return toast('海报生成中，请稍后重试')
    showLoading('保存中...')
    const saved = await saveToAlbum(composedPath, 'lumetta.png').catch(() => false)
    hideLoading()
    if (!saved) return toast('保存失败，请检查权限设置')
    toast('已保存到手机', { icon: 'success' })
    poster.close()
  })

  const poster = shallowReactive({
    canvas: name,
    size,
    shown: false,
    get composing() {
      return compose.busy
    },
    open,
    save,
    close() {
      poster.shown = false
    },
  })
  return poster
}

function resizedCopy(canvas: HTMLCanvasElement, { width, height }: QrPosterSize) {
  const copy = Object.assign(document.createElement('canvas'), { width, height })
  const context = copy.getContext('2d')!
  context.imageSmoothingQuality = 'high'
  context.drawImage(canvas, 0, 0, width, height)
  return copy
}
