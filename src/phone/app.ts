import { version } from '../../package.json'
import { keepFile, readFile, releaseFile } from './files'
import { setForeground } from './pages'
import { actOut, screen } from './screen'
import { getStored, PHONE_PREFIX, store } from './storage'

/** Closes the app; a tap on the dark screen starts it again. */
export async function quitApp() {
  setForeground(false)
  const { default: AppClosed } = await import('./sheets/AppClosed.vue')
  screen.sheets = [{ id: 0, component: AppClosed, props: {}, answer: restartApp }]
}

export function restartApp() {
  location.replace(location.pathname + location.search)
}

/**
 * Tells the pages that another app covers this one, until the user focuses or touches it again. Returns a function that brings the
 * app back earlier.
 */
export function moveToBackground() {
  setForeground(false)
  const listeners = new AbortController()
  function bringBack() {
    if (listeners.signal.aborted) return
    listeners.abort()
    setForeground(true)
  }
  for (const sign of ['focus', 'pointerdown'] as const) window.addEventListener(sign, bringBack, { signal: listeners.signal })
  return bringBack
}

/** Opens a web address in the system browser. */
export function openInBrowser(url: string) {
  moveToBackground()
  window.open(url, '_blank', 'noopener')
}

/** Whether another app is on this phone, by its package name. */
export const isInstalled = (packageName: string) => packageName === 'com.tencent.mm'

/** A package of this build keeps to itself: the next build starts with its own version. */
const VERSION_KEY = `${PHONE_PREFIX}version:${version}`

/** Version of the app as it stands on this phone; installing a package changes it. */
export const installedVersion = () => (getStored(VERSION_KEY) as string | undefined) ?? version

/** Moves a downloaded file to the phone's download folder and gives its full path there. */
export async function moveToDownloads(path: string, name: string) {
  const file = await readFile(path)
  releaseFile(path)
  return keepFile(file, name)
}

/** A package of the drawn phone is its manifest, filled up with blanks. */
async function versionOf(file: File) {
  try {
    const manifest = JSON.parse(await file.text()) as { version?: unknown }
    if (typeof manifest.version === 'string') return manifest.version
  } catch {
    // No package.
  }
  throw { message: '安装包无法识别' }
}

/** The system's own installer covers the app; a new app starts afresh. */
async function runInstaller(next: string) {
  setForeground(false)
  const choice = await actOut({ title: '安装更新', text: `版本 ${next}`, outcomes: ['安装', '取消'] })
  if (choice === 0) {
    store(VERSION_KEY, next)
    restartApp()
  } else setForeground(true)
}

/**
 * Installs a package file, whatever its version. New pages (".wgt") are in place when this resolves;
 * a whole app (".apk") has then been handed to the system's installer. Rejects when the file is no package.
 */
export async function installPackage(path: string) {
  const file = await readFile(path)
  const next = await versionOf(file)
  if (file.name.endsWith('.apk')) void runInstaller(next)
  else store(VERSION_KEY, next)
}
