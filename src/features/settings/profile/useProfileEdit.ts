import { shallowRef } from 'vue'
import { updateParentInfo } from '@/api/parent'
import { sensitiveWordList } from '@/api/sensitiveWord'
import { session } from '@/http/session'
import { usePage } from '@/phone/pages'
import { actionSheet, hideLoading, showLoading, toast } from '@/phone/screen'
import { parseUploadImageDualPath, UploadType, useUpload } from '@/shared/account/upload'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'
import { toastThenBack } from '@/shared/forms/toastThenBack'
import { TaskCode, tryCompleteTaskByCode } from '@/shared/tasks/tasks'
import { useUserStore } from '@/store/user'
import { changesFrom, editableOf, findHitSensitiveWord, sensitiveWordsIn, type Editable } from './profile'

/** Lets the parent change their name and avatar. Both are saved when the parent taps "确定修改". */
export function useProfileEdit() {
  const page = usePage()
  const user = useUserStore()
  /** The name in the text field. Undefined until the parent has tapped the name to change it. */
  const typedName = shallowRef<string>()
  /** The name and avatar on the server, to find out what the parent has changed. */
  let baseline: Editable | undefined
  let sensitiveWords: string[] = []

  const signedInId = () => Math.max(Number(user.userInfo.id) || 0, 0)

  async function ensureUserAndBaseline() {
    if (!signedInId()) await user.refreshUserInfo()
    baseline = signedInId() ? editableOf(user.userInfo) : undefined
  }

  async function getSensitiveWordList() {
    try {
      sensitiveWords = sensitiveWordsIn(await sensitiveWordList())
    } catch (error) {
      console.error('获取敏感词列表失败:', error)
    }
  }

  void getSensitiveWordList()
  page.onShow(() => (baseline && signedInId()) || ensureUserAndBaseline())

  async function isAllowed(name: string) {
    if (!sensitiveWords.length) await getSensitiveWordList()
    return !findHitSensitiveWord(sensitiveWords, name)
  }

  /** Loads the saved profile. If that fails, shows a toast and rejects: the request itself shows no toast. */
  async function reloadProfile() {
    try {
      return await user.fetchUserInfo()
    } catch (failure) {
      // Without a token, the login has expired, and the parent has been told so.
      if (session.token()) toast('网络错误，换个网络试试')
      throw failure
    }
  }

  const save = useSubmitOnce(async () => {
    // If the upload fails, it shows a toast itself.
    if (upload.loading.value && !(await waitForUpload())) return
    if (!baseline) await ensureUserAndBaseline()
    const id = signedInId()
    if (!baseline || !id) return toast('用户信息未就绪')
    const current = editableOf({ ...user.userInfo, name: typedName.value ?? user.userInfo.name })
    const changes = changesFrom(baseline, current)
    if (!Object.keys(changes).length) return toast('未修改任何内容')
    if ('name' in changes && !(await isAllowed(current.name))) return toast('该名称不可用')
    try {
      await updateParentInfo({ id, ...changes })
      user.userInfo.name = current.name
      typedName.value = undefined
      baseline = editableOf(await reloadProfile())
    } catch (error) {
      return console.error('保存用户信息失败:', error)
    }
    if ('name' in changes) await tryCompleteTaskByCode(TaskCode.UPDATE_NICKNAME)
    if ('imagePath' in changes) await tryCompleteTaskByCode(TaskCode.UPDATE_IMAGE)
    await toastThenBack(page, '保存成功', { after: 500, icon: 'none' })
  })

  let latestUpload: Promise<void> | undefined
  let isUploaded = false

  /** Returns whether the avatar was uploaded. */
  async function waitForUpload() {
    showLoading('上传中...')
    const removeEnding = page.atEnd(hideLoading)
    await latestUpload
    if (!page.alive) return false
    removeEnding()
    hideLoading()
    return isUploaded
  }

  const upload = useUpload({
    formData: { type: UploadType.Avatar },
    success(answer) {
      // After the page has closed, the parent can't save the picture any more.
      if (!page.alive) return
      const { mainPath } = parseUploadImageDualPath(answer)
      if (!mainPath) return toast('头像更新失败')
      isUploaded = true
      user.setUserAvatar(mainPath)
    },
  })

  async function changeAvatar() {
    const choice = await actionSheet(['从相册选择', '拍照'])
    if (choice < 0 || upload.loading.value) return
    isUploaded = false
    await (latestUpload = upload.run())
  }

  return { typedName, uploading: upload.loading, changeAvatar, save }
}
