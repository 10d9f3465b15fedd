import { shallowReactive } from 'vue'
import { canvasOf, exportCanvas, loadPicture } from '@/phone/canvas'
import { usePage } from '@/phone/pages'
import { saveToAlbum } from '@/phone/pictures'
import { hideLoading, showLoading, toast } from '@/phone/screen'
import { PosterPen } from './posterPen'
import { getSystemInfoCompat, getWindowWidthPx } from '@/shared/screen/system'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'

interface PosterSize {
  /** Design units. */
  width: number
  height: number
  /** Phone pixels to a design unit; by the window's width unless given. */
  scale?: number
  /** Design units to the pen's `px`, where a layout must look the same in every window. */
  pixel?: number
}

interface PosterOptions {
  canvas?: string
  /** Texts of the page in place of the usual ones. */
  says?: Partial<typeof TEXTS>
  /** A missing picture fails the whole poster: without its code an invitation is worth nothing. */
  needsPictures?: boolean
  /** Closing gives up a drawing that is under way, without a word. */
  endsOnClose?: boolean
  /** The page jumps to its top before the poster opens. */
  fromTop?: boolean
}

const TEXTS = { drawing: '生成中...', drawFailed: '海报生成失败', saved: '保存成功', saveFailed: '保存失败', save: '保存海报' }

/** Dots to a phone pixel: the saved picture is looked at on other screens too. */
const SHARPNESS = 3

/** Part of the height in sight that a poster may take, above its button. */
const TALLEST = 0.84
/** That button with the space above and below it, in design units. */
const BUTTON_ROOM = 190

export type Poster = ReturnType<typeof usePoster>

/**
 * A picture to share: `open` shows and draws it anew, `save` puts it into the phone's album.
 * `draw` only names what it draws; `PosterLayer` shows it.
 */
export function usePoster(size: PosterSize | (() => PosterSize), draw: (pen: PosterPen) => void, options: PosterOptions = {}) {
  const page = usePage()
  const name = options.canvas ?? 'posterCanvas'
  const says = { ...TEXTS, ...options.says }
  let drawing = 0
  let drawn = false

  const poster = shallowReactive({
    canvas: name,
    says,
    shown: false,
    /** Being drawn. */
    busy: false,
    /** On the screen, in phone pixels. */
    width: 0,
    height: 0,
    /** Phone pixels to a design unit. */
    scale: 0,

    /** Gives whether the poster could be drawn. */
    async open() {
      const mine = ++drawing
      drawn = false
      if (options.fromTop) page.scrollTo(0)
      const current = () => mine === drawing && page.alive
      const { width, height, pixel, scale = getWindowWidthPx() / 750 } = typeof size === 'function' ? size() : size
      const { windowHeight, windowTop = 0, statusBarHeight } = getSystemInfoCompat()
      const heightInSight = windowTop + windowHeight
      const room = Math.min(heightInSight * TALLEST, heightInSight - statusBarHeight - BUTTON_ROOM * scale)
      const fit = Math.min(1, room / (height * scale))
      Object.assign(poster, {
        shown: true,
        busy: true,
        width: Math.round(width * scale * fit),
        height: Math.round(height * scale * fit),
        scale,
      })
      try {
        const canvas = canvasOf(page, name)
        canvas.width = Math.round(width * scale) * SHARPNESS
        canvas.height = Math.round(height * scale) * SHARPNESS
        const context = canvas.getContext('2d')
        if (!context) throw new Error('无法获取 Canvas 上下文 (App)')
        context.scale(canvas.width / width, canvas.height / height)
        const pen = new PosterPen(context, findPicture, width, height, pixel ? 1 / pixel : scale)
        draw(pen)
        const complete = await pen.commit(current)
        if (!current()) return false
        if (options.needsPictures && !complete) throw new Error('a picture is missing')
        drawn = true
        return true
      } catch (error) {
        if (!current()) return false
        console.error('生成海报失败:', error)
        toast(says.drawFailed, { icon: 'error' })
        return false
      } finally {
        if (mine === drawing) poster.busy = false
      }
    },

    close() {
      poster.shown = false
      if (!options.endsOnClose) return
      drawing++
      poster.busy = false
    },

    /** Saves what the canvas shows at this moment. Gives whether the album has it. */
    save: useSubmitOnce(async () => {
      if (!drawn) {
        toast('画布未就绪')
        return false
      }
      showLoading('保存中...')
      try {
        const path = await exportCanvas(canvasOf(page, name))
        if (!(await saveToAlbum(path, 'lumetta.png'))) throw new Error('the album took no picture')
        toast(says.saved, { icon: 'success' })
        return true
      } catch (error) {
        console.error('保存失败', error)
        toast(says.saveFailed, { icon: 'error' })
        return false
      } finally {
        hideLoading()
      }
    }),
  })
  return poster
}

const findPicture = (url: string) => loadPicture(url).catch(() => undefined)
