import type { AppPackageConfig } from '@/api/config'
import { getStaticFileUrl } from '@/http/hosts'

/** Returns 1 if `first` is the higher version, -1 if `second` is, and 0 if they are the same. */
export function compareVersion(first: string, second: string) {
  const [firstParts = [], secondParts = []] = [first, second].map((version) => version.split('.').map((part) => Number(part) || 0))
  for (let index = 0; index < Math.max(firstParts.length, secondParts.length); index++) {
    const difference = (firstParts[index] ?? 0) - (secondParts[index] ?? 0)
    if (difference) return difference > 0 ? 1 : -1
  }
  return 0
}

/** Removes quotes and spaces around an address, which may have been copied together with it. */
export const sanitizeUrl = (url: unknown) => String(url ?? '').replace(/^[`'"\s]+|[`'"\s]+$/g, '')

/** Whether the file only replaces the app's pages. Other files install the whole app. */
export const isPatch = (url: string) => url.toLowerCase().endsWith('.wgt')

/** Returns the address of the newest package, or an empty text if the server names none. */
export const packageUrl = ({ installationPackageAddress: path }: AppPackageConfig) => (path ? getStaticFileUrl(path) : '')
