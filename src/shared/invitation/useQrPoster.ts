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

/** In phone pixels. */
interface QrPosterSize {
  width: number
  height: number
  cardWidth: number
  buttonWidth: number
}

interface QrPosterOptions {
  canvas: string
  /** Asks the server for the parent's code. */
  fetchCode: () => Promise<unknown>
  background: string
  size: () => QrPosterSize
  /** Draws over the background, in phone pixels; `qr` is the address of the code's picture. */
  draw: (pen: PosterPen, qr: string) => void
  /** The saved picture has one dot to a phone pixel, however fine the screen is. */
  exactSize?: boolean
}

/** Dots to a phone pixel: the code is scanned off the screen. */
const SHARPNESS = 3

export type QrPoster = ReturnType<typeof useQrPoster>

/**
 * An invitation with the parent's own QR code; `QrPosterModal` shows it. Unlike a poster of results
 * it opens only once the code has come, and is worth nothing while a picture is missing.
 */
export function useQrPoster({ canvas: name, fetchCode, background, size: measure, draw, exactSize }: QrPosterOptions) {
  const page = usePage()
  const size = measure()
  let qr = ''
  let composed = ''

  function forget() {
    if (composed) releaseFile(composed)
    composed = ''
  }
  page.atEnd(forget)

  const compose = useSubmitOnce(async () => {
    try {
      const canvas = Object.assign(canvasOf(page, name), { width: size.width * SHARPNESS, height: size.height * SHARPNESS })
      const context = canvas.getContext('2d')!
      context.scale(SHARPNESS, SHARPNESS)
      const pen = new PosterPen(context, loadPicture, size.width, size.height, 1)
      pen.picture(background, 0, 0, size.width, size.height)
      draw(pen, qr)
      if (await pen.commit(() => page.alive)) composed = await exportCanvas(exactSize ? resized(canvas, size) : canvas)
    } catch (error) {
      console.error('合成海报失败', error)
      if (page.alive) toast('生成海报失败，请重试')
    }
  })

  const open = useSubmitOnce(async () => {
    // A guest has no code, and gets the refusal as if it were one.
    if (!session.token()) return toLoginPage()
    try {
      const picture = parseQrBase64(await fetchCode())
      if (!page.alive) return
      if (!picture) return toast('获取邀请二维码失败')
      qr = picture
      forget()
      poster.shown = true
      void compose()
    } catch (error) {
      console.error('获取邀请二维码失败', error)
      if (page.alive) toast('获取邀请二维码失败，请稍后重试')
    }
  })

  const save = useSubmitOnce(async () => {
    if (!composed) await compose()
    if (!composed) return toast('海报生成中，请稍后重试')
    showLoading('保存中...')
    const saved = await saveToAlbum(composed, 'lumetta.png').catch(() => false)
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

function resized(canvas: HTMLCanvasElement, { width, height }: QrPosterSize) {
  const copy = Object.assign(document.createElement('canvas'), { width, height })
  const context = copy.getContext('2d')!
  context.imageSmoothingQuality = 'high'
  context.drawImage(canvas, 0, 0, width, height)
  return copy
}
