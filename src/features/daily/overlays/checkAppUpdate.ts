import type { Ref } from 'vue'
import { selectAppPackageNew } from '@/api/config'
import { compareVersion, packageUrl } from './appPackage'

/** What the home pages use of their `<UpdateApp ref="…">`. */
export interface Updater {
  isUpdateApp: boolean
  downUrl: string
  getCurrentVersion: () => Promise<string>
}

/**
 * Opens the update overlay when the server has a newer version than the phone. It never rejects
 * and nobody waits for it. The same answer switches the home page's video features.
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
