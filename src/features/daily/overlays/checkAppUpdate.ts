import type { Ref } from 'vue'
import { selectAppPackageNew } from '@/api/config'
import { compareVersion, packageUrl } from './appPackage'

/** The properties of the component `UpdateApp` that are used here. */
export interface Updater {
  isUpdateApp: boolean
  downUrl: string
  getCurrentVersion: () => Promise<string>
}

/**
 * Opens the update dialog if the server has a newer version than the phone. The server's answer also says whether the home page shows
 * the video features (`originalAnimationEnabled`). Never rejects.
 */
export async function checkAppUpdate(updateApp: Readonly<Ref<Updater | null>>, originalAnimationEnabled: Ref<boolean>) {
  try {
    const newest = await selectAppPackageNew()
    originalAnimationEnabled.value = !!newest.classroomVideoSwitch
    const updater = updateApp.value
    if (!updater || compareVersion(newest.configCode, await updater.getCurrentVersion()) !== 1) return
    updater.isUpdateApp = true
    updater.downUrl = packageUrl(newest)
  } catch (error) {
    console.warn('update check failed', error)
  }
}
