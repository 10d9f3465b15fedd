import type { AppPackageConfig } from '@/api/config'
import { getStaticFileUrl } from '@/http/hosts'

/** 1: `first` is the higher version; -1: `second` is; 0: they are the same. */
export function compareVersion(first: string, second: string) {
  const [ours, theirs] = [first, second].map((version) => version.split('.').map((part) => Number(part) || 0)) as [number[], number[]]
  for (let index = 0; index < Math.max(ours.length, theirs.length); index++) {
    const difference = (ours[index] ?? 0) - (theirs[index] ?? 0)
    if (difference) return difference > 0 ? 1 : -1
  }
  return 0
}

/** Addresses come typed by hand, some with the quotes they were copied in. */
export const sanitizeUrl = (url: unknown) => String(url ?? '').replace(/^[`'"\s]+|[`'"\s]+$/g, '')

/** A patch replaces the app's own pages; anything else is a whole installation package. */
export const isPatch = (url: string) => url.toLowerCase().endsWith('.wgt')

/** Address of the newest package; empty when the server names none. */
export const packageUrl = ({ installationPackageAddress: path }: AppPackageConfig) => (path ? getStaticFileUrl(path) : '')
