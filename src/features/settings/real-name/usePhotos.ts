import { reactive, shallowRef } from 'vue'
import { usePage } from '@/phone/pages'
import { choosePicture } from '@/phone/pictures'
import { upload } from '@/phone/request'
import { toast } from '@/phone/screen'
import { shrinkPicture } from '@/shared/account/shrinkPicture'
import { parseUploadImageDualPath, UPLOAD_URL, UploadType } from '@/shared/account/upload'
import { NO_PHOTOS, type RealNameForm } from './form'
import { LICENCE_OPTIONS } from './licence'

type Side = 'front' | 'back'

/** The form's fields for that side; nothing when the picture did not arrive. */
async function uploadLicenceImageFile(filePath: string, side: Side) {
  const reply = await upload({ url: UPLOAD_URL, filePath, name: 'file', formData: { type: UploadType.Identity } }).catch(() => undefined)
  const { mainPath, yeepayUrl } = parseUploadImageDualPath(reply?.data)
  if (!mainPath) return undefined
  return side === 'front' ? { positiveImage: mainPath, ybPositiveImage: yeepayUrl } : { backImage: mainPath, ybBackImage: yeepayUrl }
}

/** The payment provider wants two pictures of every document: it gets a passport's twice. */
async function uploadPassportPortrait(filePath: string) {
  const front = await uploadLicenceImageFile(filePath, 'front')
  const back = front && (await uploadLicenceImageFile(filePath, 'back'))
  return back && { ...front, ...back }
}

/** Puts the document's photos into `form`, one at a time. `onUploaded` hears of each that has arrived. */
export function usePhotos(form: RealNameForm, onUploaded: () => void) {
  const page = usePage()
  const uploading = shallowRef<Side>()
  /** True from opening the picker until the page is shown again: `useRealName` resets it. */
  const picking = shallowRef(false)

  async function choose(side: Side) {
    if (uploading.value) return
    picking.value = true
    const picture = await choosePicture()
    if (!picture || uploading.value) return

    const type = form.legalLicenceType
    const isOneSided = !LICENCE_OPTIONS[type].back
    uploading.value = side
    if (isOneSided) Object.assign(form, NO_PHOTOS)
    const { path } = await shrinkPicture(picture)
    const fields = await (isOneSided ? uploadPassportPortrait(path) : uploadLicenceImageFile(path, side))
    uploading.value = undefined

    // A picture of the document that was chosen before belongs nowhere.
    if (!page.alive || form.legalLicenceType !== type) return
    if (!fields) return toast('图片上传失败')
    Object.assign(form, fields)
    onUploaded()
    toast('上传成功', { icon: 'success' })
  }

  return reactive({ uploading, picking, choose })
}
