import { getEnvBaseUrl } from '@/http/hosts'
import { httpGet } from '@/http/http'
import { request } from '@/phone/request'

export interface AppPackageConfig {
  /** The newest version, "1.0.6". */
  configCode: string
  /** Path of this version's package on the static-file host. */
  installationPackageAddress: string
  /** Whether the video features are on. */
  classroomVideoSwitch: boolean
}

/** Sent whenever the home page shows, also for guests. Shows no message on failure. */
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
  /** Whether the update is mandatory. */
  force?: boolean
}

/** Asks the API host for an update. Any answer that isn't an offer means that there is none. */
export async function requestUpdateInfo(version: string) {
  const { data } = await request({ url: getEnvBaseUrl(), query: { version, platform: 'android' } })
  const body = data as { code?: unknown; data?: UpdateOffer } | null
  return body && body.code === 0 && body.data?.update ? body.data : undefined
}
