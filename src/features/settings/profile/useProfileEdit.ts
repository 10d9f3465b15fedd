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

/** A new name and a new avatar, which reach the server together when the parent saves. */
export function useProfileEdit() {
  const page = usePage()
  const user = useUserStore()
  /** Nothing until the name is tapped. */
  const typedName = shallowRef<string>()
  /** What the server holds, as far as this page knows. */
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

  /** Loads the saved profile. Rejects after a toast if there is no answer: the request itself shows none. */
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
    // The upload has told of its failure.
    if (upload.loading.value && !(await avatarArrives())) return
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

  /** The latest upload, and whether its picture has reached the server. */
  let arrival: Promise<void> | undefined
  let hasArrived = false

  async function avatarArrives() {
    showLoading('上传中...')
    const untie = page.atEnd(hideLoading)
    await arrival
    if (!page.alive) return false
    untie()
    hideLoading()
    return hasArrived
  }

  const upload = useUpload({
    formData: { type: UploadType.Avatar },
    success(answer) {
      // Once the page has gone, nobody could save the picture.
      if (!page.alive) return
      const { mainPath } = parseUploadImageDualPath(answer)
      if (!mainPath) return toast('头像更新失败')
      hasArrived = true
      user.setUserAvatar(mainPath)
    },
  })

  async function changeAvatar() {
    const choice = await actionSheet(['从相册选择', '拍照'])
    if (choice < 0 || upload.loading.value) return
    hasArrived = false
    await (arrival = upload.run())
  }

  return { typedName, uploading: upload.loading, changeAvatar, save }
}
