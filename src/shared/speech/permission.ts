import { openAppSettings as openPhoneSettings, permissionState, requestPermission } from '@/phone/permissions'
import { modal } from '@/phone/screen'
import { getSystemInfoCompat } from '@/shared/screen/system'

const REFUSED = '未获取麦克风权限，将无法进行语音评测。是否去系统设置中开启？'
const REQUEST_FAILED = '请求权限失败，是否去系统设置开启？'

let _cachedGranted = false
let _pendingPromise: Promise<boolean> | undefined

/** Whether the app may record, without asking anybody. */
export const hasMicrophonePermission = () => permissionState('microphone') === 'granted'

/**
 * Whether the app may record; without the permission the user has been told. Rejects when the
 * question itself failed. All who ask at the same time share one question.
 */
export function requestMicrophonePermission() {
  if (_cachedGranted) return Promise.resolve(true)
  _pendingPromise ??= request().finally(() => (_pendingPromise = undefined))
  return _pendingPromise
}

async function request() {
  const { platform } = getSystemInfoCompat()
  if (platform !== 'android' && platform !== 'ios') throw new Error('当前平台不支持麦克风权限请求')
  _cachedGranted = permissionState('microphone') === 'granted' || (await asked(platform))
  if (!_cachedGranted) await offerSettings(REFUSED)
  return _cachedGranted
}

async function asked(platform: 'android' | 'ios') {
  // iOS asks once only.
  if (platform === 'ios' && permissionState('microphone') !== 'undecided') return false
  try {
    return (await requestPermission('microphone')) === 'granted'
  } catch (error) {
    if (platform === 'android') await offerSettings(REQUEST_FAILED)
    throw error
  }
}

async function offerSettings(content: string) {
  const answer = await modal({ title: '麦克风权限', content, confirmText: '去设置', cancelText: '取消' })
  if (answer === 'confirm') void openAppSettings()
}

/** The app's page in the system settings. */
async function openAppSettings() {
  try {
    await openPhoneSettings()
  } catch (error) {
    console.warn('打开系统设置失败', error)
  }
}
