import { moveToBackground } from './app'
import { keepFile } from './files'
import { loadPart } from './pages'
import { actOut, ask } from './screen'

export interface PickedFile {
  path: string
  name: string
  size: number
}

/**
 * Opens the system's file picker, which hides the page. Resolves with undefined if the user cancels. Chrome before 113 and Safari
 * before 16.4 don't report that, and the promise stays pending: don't disable buttons until it resolves.
 */
function pick(accept: string, camera: boolean) {
  const input = document.createElement('input')
  input.type = 'file'
  input.accept = accept
  if (camera) input.capture = 'environment'
  const bringBack = moveToBackground()
  return new Promise<PickedFile | undefined>((resolve) => {
    const finish = () => {
      bringBack()
      const file = input.files?.[0]
      resolve(file && { path: keepFile(file, file.name), name: file.name, size: file.size })
    }
    input.onchange = finish
    input.oncancel = finish
    input.click()
  })
}

export const choosePicture = (source: 'album' | 'camera' = 'album') => pick('image/*', source === 'camera')
export const chooseFile = (accept = '') => pick(accept, false)

/** Shows pictures on the whole screen. */
export async function previewPictures(urls: string[], current = urls[0]) {
  const { default: PicturePreview } = await loadPart(() => import('./sheets/PicturePreview.vue'))
  await ask<null>(PicturePreview, { urls, current }, null)
}

/** Saves a picture to the photo album. Resolves with false if the user refuses or saving fails. */
export async function saveToAlbum(path: string, name = 'picture.png') {
  const choice = await actOut({ title: '保存到相册', picture: path, outcomes: ['保存', '拒绝访问相册', '保存失败'] })
  if (choice !== 0) return false
  const link = document.createElement('a')
  link.href = path
  link.download = name
  link.click()
  return true
}
