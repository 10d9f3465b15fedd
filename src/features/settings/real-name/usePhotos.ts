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

/** Uploads a photo and returns the form's fields for it. Returns undefined if the upload has failed. */
async function uploadLicenceImageFile(filePath: string, side: Side) {
  const reply = await upload({ url: UPLOAD_URL, filePath, name: 'file', formData: { type: UploadType.Identity } }).catch(() => undefined)
  const { mainPath, yeepayUrl } = parseUploadImageDualPath(reply?.data)
  if (!mainPath) return undefined
  return side === 'front' ? { positiveImage: mainPath, ybPositiveImage: yeepayUrl } : { backImage: mainPath, ybBackImage: yeepayUrl }
}

/** Uploads the photo of a passport twice, as the payment provider needs two photos of every document. */
async function uploadPassportPortrait(filePath: string) {
  const front = await uploadLicenceImageFile(filePath, 'front')
  const back = front && (await uploadLicenceImageFile(filePath, 'back'))
  return back && { ...front, ...back }
}

/** Lets the parent choose the photos of the document, uploads them and puts them into `form`. Calls `onUploaded` after each. */
export function usePhotos(form: RealNameForm, onUploaded: () => void) {
  const page = usePage()
  const uploading = shallowRef<Side>()
  /** `useRealName` sets this to false when the page shows again, as older browsers don't report that the picker was closed. */
  const isPickerOpen = shallowRef(false)

  async function choose(side: Side) {
    if (uploading.value) return
    isPickerOpen.value = true
    const picture = await choosePicture()
    if (!picture || uploading.value) return

    const type = form.legalLicenceType
    const isOneSided = !LICENCE_OPTIONS[type].back
    uploading.value = side
    if (isOneSided) Object.assign(form, NO_PHOTOS)
    const { path } = await shrinkPicture(picture)
    const fields = await (isOneSided ? uploadPassportPortrait(path) : uploadLicenceImageFile(path, side))
    uploading.value = undefined

    // If the parent has chosen another type of document during the upload, the photo is of no use.
    if (!page.alive || form.legalLicenceType !== type) return
    if (!fields) return toast('图片上传失败')
    Object.assign(form, fields)
    onUploaded()
    toast('上传成功', { icon: 'success' })
  }

  return reactive({ uploading, isPickerOpen, choose })
}
