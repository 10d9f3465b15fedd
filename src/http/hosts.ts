/*
 * Where things are. Each host is a setting of the build (`VITE_…`); without one it is the host
 * that served the app, where the local back-end answers for all of them.
 */
const settings = import.meta.env
const here = location.origin
const socketOf = (address: string) => address.replace(/^http/, 'ws')

const API_BASE = `${settings.VITE_API_HOST || here}/oku-api`
export const getEnvBaseUrl = () => API_BASE

/** Root of the asset bucket. */
export const AI_IMAGE_BASE = settings.VITE_ASSET_HOST || `${here}/oss`
/** The folder with the app's pictures and sounds. */
export const OSS_IMAGE_BASE = `${AI_IMAGE_BASE}/data/front-end-assets/pomelind`
/** Word audio, avatars, uploaded pictures, update packages: callers add "/" and a relative path. */
export const STATIC_FILE_BASE = settings.VITE_STATIC_HOST || `${here}/files`
/** The second audio host: recordings of sentence levels, and what the static-file host fails to play. */
export const AUDIO_PREFIX_FALLBACK = `${settings.VITE_SECOND_AUDIO_HOST || `${here}/oss`}/`
export const WORD_PICTURE_BASE = settings.VITE_WORD_PICTURE_HOST || `${here}/word-pictures`
/** The maker's web site, with "/user.html" and "/privacy.html". */
export const WEB_SITE_BASE = settings.VITE_WEB_SITE || `${here}/site`
/** Where shared links lead: callers add "/" and a route. */
export const WEB_SHARE_BASE = settings.VITE_WEB_SHARE_HOST || `${here}/#`

export const SPEECH_SOCKET_URL = settings.VITE_SPEECH_SOCKET || `${socketOf(here)}/ws?e=0&t=0&version=2`
export const SPEECH_APPLICATION_ID = settings.VITE_SPEECH_APPLICATION_ID || '00000000000000a1'
export const SPEECH_TOKEN_ID = settings.VITE_SPEECH_TOKEN_ID || '0000000000000000000000a1'
export const PK_WS_BASE_URL = `${settings.VITE_BATTLE_SOCKET_HOST || socketOf(here)}/wss-prod-api/ws`

/** The mini-program that share cards open. */
export const DEFAULT_WX_MP_ID = settings.VITE_WX_MP_ID || 'gh_000000000000'

const WEB_ADDRESS = /^https?:\/\//i

const inBucket = (path: unknown, base: string, place: (relative: string) => string) => {
  if (typeof path !== 'string' || !path.trim()) return ''
  const trimmed = path.trim()
  return WEB_ADDRESS.test(trimmed) ? trimmed : `${base}/${place(trimmed.replace(/^\/+/, ''))}`
}

/** A picture or sound of the app: always under "images/", whatever relative form its path has. */
export const getOssImageUrl = (path: unknown) =>
  inBucket(path, OSS_IMAGE_BASE, (relative) => {
    const inside = /^(?:\.\.\/)*(?:static\/)?images\/(.+)$/.exec(relative)
    if (inside) return `images/${inside[1]}`
    return relative.startsWith('images/') ? relative : `images/${relative}`
  })

/** A file at the root of the asset bucket. */
export const getOssDataUrl = (path: unknown) => inBucket(path, AI_IMAGE_BASE, (relative) => relative)
export const getAiImageUrl = getOssDataUrl

/** An avatar, sound or package as records name it: a full address, or a path on the static-file host. */
export const getStaticFileUrl = (path: string) => (WEB_ADDRESS.test(path) ? path : `${STATIC_FILE_BASE}/${path.replace(/^\/+/, '')}`)
