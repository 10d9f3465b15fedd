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

/** Whether another app is installed, by its package name. Browsers can't tell: only WeChat counts as installed. */
export const isInstalled = (packageName: string) => packageName === 'com.tencent.mm'

/** Contains the build's version, so that a version installed on an older build isn't shown for this one. */
const VERSION_KEY = `${PHONE_PREFIX}version:${version}`

/** The version of the last installed package, or else of this build. */
export const installedVersion = () => (getStored(VERSION_KEY) as string | undefined) ?? version

/** Moves a downloaded file to the phone's download folder and gives its full path there. */
export async function moveToDownloads(path: string, name: string) {
  const file = await readFile(path)
  releaseFile(path)
  return keepFile(file, name)
}

/** Reads the version from a package. The local back-end's packages are a JSON manifest, padded with blanks to a realistic size. */
async function versionOf(file: File) {
  try {
    const manifest = JSON.parse(await file.text()) as { version?: unknown }
    if (typeof manifest.version === 'string') return manifest.version
  } catch {
    // The file is no package: throw the error below.
  }
  throw { message: '安装包无法识别' }
}

/** Shows the system's installer over the app, and restarts the app if the user installs the package. */
async function runInstaller(next: string) {
  setForeground(false)
  const choice = await actOut({ title: '安装更新', text: `版本 ${next}`, outcomes: ['安装', '取消'] })
  if (choice === 0) {
    store(VERSION_KEY, next)
    restartApp()
  } else setForeground(true)
}

/**
 * Installs a package file, whatever its version. A ".wgt" file, which holds only new pages, is installed when this resolves. For an
 * ".apk" file, which holds the whole app, the system's installer has been opened then. Rejects if the file isn't a package.
 */
export async function installPackage(path: string) {
  const file = await readFile(path)
  const next = await versionOf(file)
  if (file.name.endsWith('.apk')) void runInstaller(next)
  else store(VERSION_KEY, next)
}
