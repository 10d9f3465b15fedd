/*
 * Leads from the choice on the sheet through `run` to `saveAvatar`, which stores the picture's
 * path on the server first and in the user store only after that has succeeded.
 */
import { updateParentInfo } from '@/api/parent'
import { toLoginPage } from '@/http/login'
import { actionSheet, toast } from '@/phone/screen'
import { UploadType, useUpload, type UploadedFile } from '@/shared/account/upload'
import { useTokenStore } from '@/store/token'
import { useUserStore } from '@/store/user'

/** Returns a function that lets the parent choose a picture, uploads it and saves it as their avatar. */
export function useAvatarChange() {
  const user = useUserStore()
  const { loading, run } = useUpload({ formData: { type: UploadType.Avatar }, success: (answer) => void saveAvatar(answer) })

  async function saveAvatar(answer: UploadedFile | string) {
    // Taken before the request, so that the store's id can be compared with it afterwards.
    const { id, name } = user.userInfo
    // An answer that is a plain string has no path and ends in the failure toast.
    const imagePath = typeof answer === 'object' ? answer.imagePath : undefined
    if (!imagePath || !id) return toast('头像更新失败')
    try {
      await updateParentInfo({ id, name: name || '', imagePath })
      if (user.userInfo.id !== id) return // Another parent has signed in since.
      user.setUserAvatar(imagePath)
      toast('头像已更新')
    } catch (error) {
      console.error('更新头像失败', error)
      toast('头像更新失败')
    }
  }

  return async function changeAvatar() {
    if (!useTokenStore().updateNowTime().validToken || !user.userInfo.id) return toLoginPage()
    const choice = await actionSheet(['从相册选择', '拍照'])
    // A negative choice uploads nothing, and neither does a choice made while an upload is
    // loading.
    if (choice >= 0 && !loading.value) await run()
  }
}
