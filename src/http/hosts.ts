/*
 * Addresses of the servers. Each can be set when the app is built (`VITE_…`). By default, the API is on the server that the app was loaded
 * from, and the others are on the API's host: the local back-end of this repository stands in for all of them.
 */
const settings = import.meta.env

/** Returns the address in a setting, or else `byDefault`, without a "/" or "/#" at its end. */
const hostOf = (setting: string | undefined, byDefault: string) => new URL(setting || byDefault, location.href).href.replace(/[/#]+$/, '')

const API_HOST = hostOf(settings.VITE_API_HOST, location.origin)
const API_SOCKET_HOST = API_HOST.replace(/^http/, 'ws')

const API_BASE = `${API_HOST}/oku-api`
export const getEnvBaseUrl = () => API_BASE
/** Adds the API's host to an address that the API has returned without a host: "/covers/1.png". */
export const addApiHost = (address: string) => address.replace(/^\/(?!\/)/, `${API_HOST}/`)

/** Root of the asset bucket. */
export const AI_IMAGE_BASE = hostOf(settings.VITE_ASSET_HOST, `${API_HOST}/oss`)
/** The folder with the app's pictures and sounds. */
export const OSS_IMAGE_BASE = `${AI_IMAGE_BASE}/data/front-end-assets/pomelind`
/** Word audio, avatars, uploaded pictures and update packages. Callers add "/" and a relative path. */
export const STATIC_FILE_BASE = hostOf(settings.VITE_STATIC_HOST, `${API_HOST}/files`)
/** Recordings of sentence levels, and the fallback for audio that can't be played from `STATIC_FILE_BASE`. */
export const AUDIO_PREFIX_FALLBACK = `${hostOf(settings.VITE_SECOND_AUDIO_HOST, `${API_HOST}/oss`)}/`
export const WORD_PICTURE_BASE = hostOf(settings.VITE_WORD_PICTURE_HOST, `${API_HOST}/word-pictures`)
/** The company's web site, with "/user.html" and "/privacy.html". */
export const WEB_SITE_BASE = hostOf(settings.VITE_WEB_SITE, `${API_HOST}/site`)
/** The beginning of shared links: by default, the folder that the app was loaded from, and "/#". Callers add "/" and a route. */
export const WEB_SHARE_BASE = `${hostOf(settings.VITE_WEB_SHARE_HOST, new URL('.', location.href).href)}/#`

export const SPEECH_SOCKET_URL = `${hostOf(settings.VITE_SPEECH_SOCKET, API_SOCKET_HOST)}/ws?e=0&t=0&version=2`
export const SPEECH_APPLICATION_ID = settings.VITE_SPEECH_APPLICATION_ID || '00000000000000a1'
export const SPEECH_TOKEN_ID = settings.VITE_SPEECH_TOKEN_ID || '0000000000000000000000a1'
export const PK_WS_BASE_URL = `${hostOf(settings.VITE_BATTLE_SOCKET_HOST, API_SOCKET_HOST)}/wss-prod-api/ws`

/** The mini-program that share cards open. */
export const DEFAULT_WX_MP_ID = settings.VITE_WX_MP_ID || 'gh_000000000000'

const WEB_ADDRESS = /^https?:\/\//i

/** Returns a web address unchanged, and '' if there is no path. Passes any other path to `resolve`, and puts `base` before the result. */
const inBucket = (path: unknown, base: string, resolve: (relative: string) => string) => {
  if (typeof path !== 'string' || !path.trim()) return ''
  const trimmed = path.trim()
  return WEB_ADDRESS.test(trimmed) ? trimmed : `${base}/${resolve(trimmed.replace(/^\/+/, ''))}`
}

/** Returns the address of a picture or sound of the app: "../../static/images/home/a.png" and "home/a.png" → "…/images/home/a.png". */
export const getOssImageUrl = (path: unknown) =>
  inBucket(path, OSS_IMAGE_BASE, (relative) => {
    const inside = /^(?:\.\.\/)*(?:static\/)?images\/(.+)$/.exec(relative)
    if (inside) return `images/${inside[1]}`
    return relative.startsWith('images/') ? relative : `images/${relative}`
  })

/** Returns the address of a file, given its path from the root of the asset bucket. */
export const getOssDataUrl = (path: unknown) => inBucket(path, AI_IMAGE_BASE, (relative) => relative)
export const getAiImageUrl = getOssDataUrl

/** Returns the address of an avatar, a sound or an update package. `path` is a full address, or a path below `STATIC_FILE_BASE`. */
export const getStaticFileUrl = (path: string) => (WEB_ADDRESS.test(path) ? path : `${STATIC_FILE_BASE}/${path.replace(/^\/+/, '')}`)
