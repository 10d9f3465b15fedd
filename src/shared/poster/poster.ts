import { shallowReactive } from 'vue'
import { canvasOf, exportCanvas, loadPicture } from '@/phone/canvas'
import { usePage } from '@/phone/pages'
import { saveToAlbum } from '@/phone/pictures'
import { hideLoading, showLoading, toast } from '@/phone/screen'
import { PosterPen } from './posterPen'
import { getSystemInfoCompat, getWindowWidthPx } from '@/shared/screen/system'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'

interface PosterSize {
  /** The width and the height are in design units. */
  width: number
  height: number
  /** CSS pixels per design unit. By default, 750 design units are as wide as the window. */
  scale?: number
  /** The result of `pen.px(1)`. By default, that is the true size of a CSS pixel in design units, which depends on the window's width. */
  unitsPerPx?: number
}

interface PosterOptions {
  canvas?: string
  /** Replace the default texts. */
  texts?: Partial<typeof TEXTS>
  /** Makes `open` fail if a picture can't be loaded. An invitation needs this: it is useless without its QR code. */
  needsPictures?: boolean
  /** If the poster is closed while it is being drawn, the drawing is cancelled without an error message. */
  cancelsOnClose?: boolean
  /** Scrolls the page to its top when the poster opens. */
  scrollsToTop?: boolean
}

const TEXTS = { drawing: '生成中...', drawFailed: '海报生成失败', saved: '保存成功', saveFailed: '保存失败', save: '保存海报' }

/** Canvas pixels per CSS pixel. The same on every phone, as the saved picture is also viewed on other screens. */
const PIXEL_RATIO = 3

/** The highest poster, as a part of the visible height. */
const MAX_HEIGHT_RATIO = 0.84
/** The height of the button below the poster, with its margins, in design units. */
const BUTTON_HEIGHT = 190

export type Poster = ReturnType<typeof usePoster>

/**
 * Returns a poster, which `<PosterLayer :poster="poster" />` shows. `open` draws it anew each time, and `save` saves it to the phone's
 * album.
 */
export function usePoster(size: PosterSize | (() => PosterSize), draw: (pen: PosterPen) => void, options: PosterOptions = {}) {
  const page = usePage()
  const name = options.canvas ?? 'posterCanvas'
  const texts = { ...TEXTS, ...options.texts }
  let latestDrawingId = 0
  let isDrawn = false

  const poster = shallowReactive({
    canvas: name,
    texts,
    shown: false,
    /** Whether the poster is being drawn. */
    busy: false,
    /** The size on the screen, in CSS pixels. */
    width: 0,
    height: 0,
    /** CSS pixels per design unit. */
    scale: 0,

    /** Shows and draws the poster. Returns whether it could be drawn. */
    async open() {
      const drawingId = ++latestDrawingId
      isDrawn = false
      if (options.scrollsToTop) page.scrollTo(0)
      const isCurrent = () => drawingId === latestDrawingId && page.alive
      const { width, height, unitsPerPx, scale = getWindowWidthPx() / 750 } = typeof size === 'function' ? size() : size
      const { windowHeight, windowTop = 0, statusBarHeight } = getSystemInfoCompat()
      const visibleHeight = windowTop + windowHeight
      const maxHeight = Math.min(visibleHeight * MAX_HEIGHT_RATIO, visibleHeight - statusBarHeight - BUTTON_HEIGHT * scale)
      const shrinkage = Math.min(1, maxHeight / (height * scale))
      Object.assign(poster, {
        shown: true,
        busy: true,
        width: Math.round(width * scale * shrinkage),
        height: Math.round(height * scale * shrinkage),
        scale,
      })
      try {
        const canvas = canvasOf(page, name)
        canvas.width = Math.round(width * scale) * PIXEL_RATIO
        canvas.height = Math.round(height * scale) * PIXEL_RATIO
        const context = canvas.getContext('2d')
        if (!context) throw new Error('无法获取 Canvas 上下文 (App)')
        context.scale(canvas.width / width, canvas.height / height)
        const pen = new PosterPen(context, findPicture, width, height, unitsPerPx ? 1 / unitsPerPx : scale)
        draw(pen)
        const isComplete = await pen.commit(isCurrent)
        if (!isCurrent()) return false
        if (options.needsPictures && !isComplete) throw new Error('a picture is missing')
        isDrawn = true
        return true
      } catch (error) {
        if (!isCurrent()) return false
        console.error('生成海报失败:', error)
        toast(texts.drawFailed, { icon: 'error' })
        return false
      } finally {
        if (drawingId === latestDrawingId) poster.busy = false
      }
    },

    close() {
      poster.shown = false
      if (!options.cancelsOnClose) return
      latestDrawingId++
      poster.busy = false
    },

    /** Saves the poster to the phone's album. Returns whether that succeeded. */
    save: useSubmitOnce(async () => {
      if (!isDrawn) {
        toast('画布未就绪')
        return false
      }
      showLoading('保存中...')
      try {
        const path = await exportCanvas(canvasOf(page, name))
        if (!(await saveToAlbum(path, 'lumetta.png'))) throw new Error('the album took no picture')
        toast(texts.saved, { icon: 'success' })
        return true
      } catch (error) {
        console.error('保存失败', error)
        toast(texts.saveFailed, { icon: 'error' })
        return false
      } finally {
        hideLoading()
      }
    }),
  })
  return poster
}

const findPicture = (url: string) => loadPicture(url).catch(() => undefined)
