import { randomUUID } from 'node:crypto'
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { dataFolder } from '../state'

const LARGEST = 10 * 1024 * 1024
const EXTENSIONS: Record<string, string> = { 'image/png': 'png', 'image/jpeg': 'jpg', 'image/gif': 'gif', 'image/webp': 'webp' }
const NAME = /^[\da-f-]{36}\.(png|jpg|gif|webp)$/

/** What pictures begin with; the type that a sender names proves nothing. */
const SIGNATURES: Record<string, RegExp> = {
  png: /^\x89PNG\r\n/,
  jpg: /^\xff\xd8\xff/,
  gif: /^GIF8/,
  webp: /^RIFF[^]{4}WEBP/,
}

const inMemory = new Map<string, Uint8Array<ArrayBuffer>>()
const folder = () => join(dataFolder(), 'uploads')

/** Keeps a picture that a parent sent and answers its path on the static-file host; undefined for anything but a picture. */
export function keepUpload(bytes: Uint8Array<ArrayBuffer>, type: string): string | undefined {
  const extension = EXTENSIONS[type.split(';')[0]!.trim().toLowerCase()]
  const start = Buffer.from(bytes.subarray(0, 12)).toString('latin1')
  if (!extension || bytes.length > LARGEST || !Object.values(SIGNATURES).some((signature) => signature.test(start))) return undefined
  const name = `${randomUUID()}.${extension}`
  if (dataFolder()) {
    mkdirSync(folder(), { recursive: true })
    writeFileSync(join(folder(), name), bytes)
  } else {
    inMemory.set(name, bytes)
  }
  return `uploads/${name}`
}

/** A picture that was kept, by the last part of its path. */
export function keptUpload(name: string): { bytes: Uint8Array<ArrayBuffer>; type: string } | undefined {
  const extension = NAME.exec(name)?.[1]
  if (!extension) return undefined
  const type = Object.keys(EXTENSIONS).find((known) => EXTENSIONS[known] === extension)!
  try {
    const bytes = dataFolder() ? new Uint8Array(readFileSync(join(folder(), name))) : inMemory.get(name)
    return bytes && { bytes, type }
  } catch {
    return undefined
  }
}
