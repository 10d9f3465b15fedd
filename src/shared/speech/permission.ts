import { openAppSettings as openPhoneSettings, permissionState, requestPermission } from '@/phone/permissions'
import { modal } from '@/phone/screen'
import { getSystemInfoCompat } from '@/shared/screen/system'

const REFUSED_TEXT = '未获取麦克风权限，将无法进行语音评测。是否去系统设置中开启？'
const REQUEST_FAILED_TEXT = '请求权限失败，是否去系统设置开启？'

let _cachedGranted = false
let _pendingPromise: Promise<boolean> | undefined

/** Whether the app has the permission. Doesn't ask the user for it. */
export const hasMicrophonePermission = () => permissionState('microphone') === 'granted'

/**
 * Asks the user for the permission if it is missing. Returns whether the app has it now. If not, a dialog has offered to open the system
 * settings. Rejects if the user could not be asked. Simultaneous calls share one request.
 */
export function requestMicrophonePermission() {
  if (_cachedGranted) return Promise.resolve(true)
  _pendingPromise ??= request().finally(() => (_pendingPromise = undefined))
  return _pendingPromise
}

async function request() {
  const { platform } = getSystemInfoCompat()
  if (platform !== 'android' && platform !== 'ios') throw new Error('当前平台不支持麦克风权限请求')
  _cachedGranted = permissionState('microphone') === 'granted' || (await askUser(platform))
  if (!_cachedGranted) await offerSettings(REFUSED_TEXT)
  return _cachedGranted
}

async function askUser(platform: 'android' | 'ios') {
  // iOS asks the user only once.
  if (platform === 'ios' && permissionState('microphone') !== 'undecided') return false
  try {
    return (await requestPermission('microphone')) === 'granted'
  } catch (error) {
    if (platform === 'android') await offerSettings(REQUEST_FAILED_TEXT)
    throw error
  }
}

async function offerSettings(content: string) {
  const answer = await modal({ title: '麦克风权限', content, confirmText: '去设置', cancelText: '取消' })
  if (answer === 'confirm') void openAppSettings()
}

async function openAppSettings() {
  try {
    await openPhoneSettings()
  } catch (error) {
    console.warn('打开系统设置失败', error)
  }
}
