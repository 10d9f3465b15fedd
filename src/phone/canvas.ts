import { keepFile } from './files'
import type { Page } from './pages'

const canvases = new WeakMap<Page, Map<string, HTMLCanvasElement>>()

/** Returns the page's canvas `name`, and creates it at the first call. It keeps its picture until the page closes. */
export function canvasOf(page: Page, name: string) {
  const named = canvases.get(page) ?? new Map<string, HTMLCanvasElement>()
  canvases.set(page, named)
  const canvas = named.get(name) ?? document.createElement('canvas')
  named.set(name, canvas)
  return canvas
}

function requestPicture(url: string) {
  return new Promise<HTMLImageElement>((resolve, reject) => {
    const picture = new Image()
    picture.crossOrigin = 'anonymous'
    picture.onload = () => resolve(picture)
    picture.onerror = () => reject(new Error(`no picture at "${url}"`))
    picture.src = url
  })
}

/** Loads a picture to be drawn on a canvas. Another host must allow this by a CORS header. */
export async function loadPicture(url: string) {
  try {
    return await requestPicture(url)
  } catch {
    // Many hosts send the CORS header only if the request asks for it. If an `<img>` has shown the picture before, the browser's cache lacks
    // the header: fetch the picture again.
    const copy = URL.createObjectURL(await (await fetch(url, { cache: 'reload' })).blob())
    return requestPicture(copy).finally(() => URL.revokeObjectURL(copy))
  }
}

/** Writes what the canvas shows to a local picture file. */
export async function exportCanvas(canvas: HTMLCanvasElement, type = 'image/png') {
  const data = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, type, 1))
  if (!data) throw new Error('the canvas is empty')
  return keepFile(data, type === 'image/png' ? 'picture.png' : 'picture.jpg')
}
