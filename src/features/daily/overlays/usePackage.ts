import { shallowRef, type Ref } from 'vue'
import { installPackage, moveToDownloads, restartApp } from '@/phone/app'
import { deviceInfo } from '@/phone/device'
import { usePage } from '@/phone/pages'
import { permissionState, requestPermission } from '@/phone/permissions'
import { download, type Download } from '@/phone/request'
import { hideToast, modal, toast } from '@/phone/screen'
import { isPatch, sanitizeUrl } from './appPackage'

interface PackageHandlers {
  closeOverlay: () => void
  downloadError: (failure: unknown) => void
  installSuccess: () => void
  installError: (failure: unknown) => void
}

/** Leaves time to read the toast that the download has finished. */
const INSTALL_DELAY = 400

/**
 * Asks for access to the storage if necessary. Returns whether to start the download: false only if the user has blocked the access for
 * good, or if the phone could not ask. After a single refusal, the download is tried all the same.
 */
async function checkStoragePermission() {
  if (permissionState('storage') === 'granted') return true
  try {
    if ((await requestPermission('storage')) !== 'blocked') return true
  } catch {
    return false
  }
  await modal({ title: '权限说明', content: '需要存储权限以下载更新包，请前往设置开启' })
  return false
}

/** Downloads the package at `downUrl` and installs it. While a download is running, further calls are ignored. */
export function usePackage(downUrl: Ref<string>, handlers: PackageHandlers) {
  const page = usePage()
  const progressPercent = shallowRef('0%')
  let isDownloading = false

  function fetchPackage(url: string) {
    const task: Download = download(url, (percent) => (progressPercent.value = `${percent}%`))
    const removeHandler = page.atEnd(task.cancel)
    return task.done.finally(removeHandler)
  }

  /** Closes the update dialog and shows why nothing will be installed. */
  function giveUp(reason: string) {
    handlers.closeOverlay()
    toast(reason)
  }

  async function downloadAndInstall() {
    if (isDownloading) return
    isDownloading = true
    try {
      if (deviceInfo().platform === 'android' && !(await checkStoragePermission())) return giveUp('需要存储权限才能下载更新')
      const url = sanitizeUrl(downUrl.value)
      if (!url) return giveUp('下载地址无效')
      const path = await fetchPackage(url)
      progressPercent.value = '100%'
      const patch = isPatch(url)
      const file = await moveToDownloads(path, patch ? 'app_update.wgt' : 'app_update.apk').catch(() => path)
      handlers.closeOverlay()
      toast('下载完成，正在安装...', { duration: 2000 })
      page.after(INSTALL_DELAY, () => void install(file, patch))
    } catch (failure) {
      if (!page.alive) return
      giveUp('下载失败，请检查网络')
      handlers.downloadError(failure)
    } finally {
      isDownloading = false
    }
  }

  async function install(file: string, patch: boolean) {
    try {
      await installPackage(file).finally(hideToast)
    } catch (failure) {
      handlers.closeOverlay()
      handlers.installError(failure)
      const fallback = patch ? '请重新启动应用或尝试整包升级' : '无法自动安装，请在"文件管理"中找到 app_update.apk 手动安装'
      const content = `错误信息：${(failure as { message?: string }).message || fallback}`
      return modal({ title: patch ? '热更新失败' : '安装失败', content, cancelText: false })
    }
    handlers.closeOverlay()
    handlers.installSuccess()
    if (!patch) return toast('已触发系统安装')
    await modal({ title: '更新成功', content: '资源更新完成，应用即将重启', cancelText: false })
    restartApp()
  }

  return { progressPercent, downloadAndInstall }
}
