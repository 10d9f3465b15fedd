import { shallowRef, type Ref } from 'vue'
import { installPackage, moveToDownloads, restartApp } from '@/phone/app'
import { deviceInfo } from '@/phone/device'
import { usePage } from '@/phone/pages'
import { permissionState, requestPermission } from '@/phone/permissions'
import { download, type Download } from '@/phone/request'
import { hideToast, modal, toast } from '@/phone/screen'
import { isPatch, sanitizeUrl } from './appPackage'

interface Reports {
  closeOverlay: () => void
  downloadError: (failure: unknown) => void
  installSuccess: () => void
  installError: (failure: unknown) => void
}

/** Time for the parent to read that the download is done. */
const BEFORE_INSTALL = 400

/** A permission refused just this once does not stop the download: the phone itself decides then. */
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

/** Fetches the package at `downUrl` and installs it: one at a time, whoever asks. */
export function usePackage(downUrl: Ref<string>, report: Reports) {
  const page = usePage()
  const progressPercent = shallowRef('0%')
  let isDownloading = false

  async function fetchPackage(url: string) {
    const task: Download = download(url, (percent) => (progressPercent.value = `${percent}%`))
    const forget = page.atEnd(task.cancel)
    const { statusCode, path } = await task.done.finally(forget)
    if (statusCode < 200 || statusCode >= 300) throw { statusCode }
    return path
  }

  /** Says why there is nothing to install. */
  function giveUp(reason: string) {
    report.closeOverlay()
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
      report.closeOverlay()
      toast('下载完成，正在安装...', { duration: 2000 })
      page.after(BEFORE_INSTALL, () => void install(file, patch))
    } catch (failure) {
      if (!page.alive) return
      giveUp('下载失败，请检查网络')
      report.downloadError(failure)
    } finally {
      isDownloading = false
    }
  }

  async function install(file: string, patch: boolean) {
    try {
      await installPackage(file).finally(hideToast)
    } catch (failure) {
      report.closeOverlay()
      report.installError(failure)
      const fallback = patch ? '请重新启动应用或尝试整包升级' : '无法自动安装，请在"文件管理"中找到 app_update.apk 手动安装'
      const content = `错误信息：${(failure as { message?: string }).message || fallback}`
      return modal({ title: patch ? '热更新失败' : '安装失败', content, cancelText: false })
    }
    report.closeOverlay()
    report.installSuccess()
    if (!patch) return toast('已触发系统安装')
    await modal({ title: '更新成功', content: '资源更新完成，应用即将重启', cancelText: false })
    restartApp()
  }

  return { progressPercent, downloadAndInstall }
}
