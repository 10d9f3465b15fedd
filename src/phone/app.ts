import { actOut, screen } from './screen'

/** Closes the app; a tap on the dark screen starts it again. */
export async function quitApp() {
  const { default: AppClosed } = await import('./sheets/AppClosed.vue')
  screen.sheets = [{ id: 0, component: AppClosed, props: {}, answer: restartApp }]
}

export function restartApp() {
  location.hash = ''
  location.reload()
}

/** Opens a web address in the system browser. */
export function openInBrowser(url: string) {
  window.open(url, '_blank', 'noopener')
}

/** Whether another app is on this phone, by its package name. */
export const isInstalled = (packageName: string) => packageName === 'com.tencent.mm'

/** Installs a downloaded package. Rejects when the phone refuses it. */
export async function installPackage(path: string, name: string) {
  const choice = await actOut({ title: '安装更新', text: name || path, outcomes: ['安装', '安装失败'] })
  if (choice !== 0) throw { message: 'install failed' }
}
