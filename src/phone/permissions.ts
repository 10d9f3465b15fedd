import { setForeground } from './pages'
import { acceptPrivacy, isPrivacyAccepted } from './privacy'
import { actOut } from './screen'
import { getStored, PHONE_PREFIX, store } from './storage'

type Permission = 'microphone' | 'storage' | 'location'
/** "blocked": the user chose "don't ask again". Only the system settings can still grant the permission. */
export type PermissionState = 'undecided' | 'granted' | 'refused' | 'blocked'

const NAMES: Record<Permission, string> = { microphone: '麦克风', storage: '存储空间', location: '位置信息' }
const ACCEPT_PRIVACY = '同意隐私政策'
const keyOf = (permission: Permission) => `${PHONE_PREFIX}permission:${permission}`

export function permissionState(permission: Permission) {
  return (getStored(keyOf(permission)) as PermissionState | undefined) ?? 'undecided'
}

/** Asks the user, unless the permission is granted or blocked already. */
export async function requestPermission(permission: Permission): Promise<PermissionState> {
  const known = permissionState(permission)
  if (known === 'granted' || known === 'blocked') return known
  const answers = ['granted', 'refused', 'blocked'] as const
  const choice = await actOut({ title: `允许此应用使用${NAMES[permission]}？`, outcomes: ['允许', '拒绝', '拒绝且不再询问'] })
  const state = answers[choice]!
  store(keyOf(permission), state)
  return state
}

/** Opens the app's page in the system settings, where users change permissions and can accept the privacy policy. */
export async function openAppSettings() {
  const asked = (Object.keys(NAMES) as Permission[]).filter((permission) => permissionState(permission) !== 'undecided')
  const outcomes = asked.map((permission) => `${permissionState(permission) === 'granted' ? '关闭' : '开启'}${NAMES[permission]}权限`)
  if (!isPrivacyAccepted()) outcomes.push(ACCEPT_PRIVACY)
  setForeground(false)
  const choice = await actOut({ title: '系统设置', text: '应用权限', outcomes: [...outcomes, '返回'] })
  const permission = asked[choice]
  if (permission) store(keyOf(permission), permissionState(permission) === 'granted' ? 'refused' : 'granted')
  if (outcomes[choice] === ACCEPT_PRIVACY) acceptPrivacy()
  setForeground(true)
}
