import { getEnvBaseUrl } from '@/http/hosts'
import { httpGet } from '@/http/http'
import { request } from '@/phone/request'

export interface AppPackageConfig {
  /** The newest version, "1.0.6". */
  configCode: string
  /** Path of its package on the static-file host. */
  installationPackageAddress: string
  /** Whether the video features are on. */
  classroomVideoSwitch: boolean
}

/** Asked on every show of the home page, also by guests: its failures stay silent. */
export const selectAppPackageNew = () =>
  httpGet<AppPackageConfig>('/api/public/config/selectAppPackageNew', {}, undefined, {
    hideBizErrorToast: true,
    hideErrorToast: true,
  })

export interface UpdateOffer {
  update: boolean
  downUrl?: string
  apkUrl?: string
  title?: string
  content?: string
  /** The app can't be used without it. */
  force?: boolean
}

/** Asks at the API's own address; the answer is no envelope of the client's, and any answer but an offer is none. */
export async function requestUpdateInfo(version: string) {
  const { data } = await request({ url: getEnvBaseUrl(), query: { version, platform: 'android' } })
  const body = data as { code?: unknown; data?: UpdateOffer } | null
  return body && body.code === 0 && body.data?.update ? body.data : undefined
}
