import { keepFile, readFile } from '@/phone/files'
import type { PickedFile } from '@/phone/pictures'

/** In pixels. */
const MAX_SIDE = 1920
const JPEG_QUALITY = 0.8

/** Returns a smaller copy of a photo, to be uploaded faster. Returns the file itself if it is small enough. */
export async function shrinkPicture(file: PickedFile): Promise<PickedFile> {
  try {
    const picture = await createImageBitmap(await readFile(file.path))
    const scale = MAX_SIDE / Math.max(picture.width, picture.height)
    if (scale >= 1) return file
    const canvas = document.createElement('canvas')
    canvas.width = Math.round(picture.width * scale)
    canvas.height = Math.round(picture.height * scale)
    const context = canvas.getContext('2d')
    if (!context) return file
    context.fillStyle = '#fff'
    context.fillRect(0, 0, canvas.width, canvas.height)
    context.drawImage(picture, 0, 0, canvas.width, canvas.height)
    const data = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', JPEG_QUALITY))
    if (!data || data.size >= file.size) return file
    const name = file.name.replace(/\.\w+$/, '') + '.jpg'
    return { path: keepFile(data, name), name, size: data.size }
  } catch {
    // The browser can't decode the file. Upload it unchanged: the server may accept it.
    return file
  }
}
