import { randomUUID } from 'node:crypto'
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { dataFolder, notKept, tryToKeep } from '../dataFolder'
import { Refusal } from '../refusal'

const LARGEST = 10 * 1024 * 1024
const NAME = /^[\da-f-]{36}\.([a-z]+)$/

/** Known by how they begin: the type that a sender names proves nothing. */
const FORMATS = [
  { extension: 'png', type: 'image/png', start: /^\x89PNG\r\n/ },
  { extension: 'jpg', type: 'image/jpeg', start: /^\xff\xd8\xff/ },
  { extension: 'gif', type: 'image/gif', start: /^GIF8/ },
  { extension: 'webp', type: 'image/webp', start: /^RIFF[^]{4}WEBP/ },
]

const inMemory = new Map<string, Uint8Array<ArrayBuffer>>()
const folder = () => join(dataFolder(), 'uploads')

/** Keeps a picture that a parent sent and answers its path on the static-file host; undefined for anything but a picture. */
export function keepUpload(bytes: Uint8Array<ArrayBuffer>, type: string): string | undefined {
  const start = Buffer.from(bytes.subarray(0, 12)).toString('latin1')
  const format = type.startsWith('image/') && bytes.length <= LARGEST && FORMATS.find((known) => known.start.test(start))
  if (!format) return undefined
  const name = `${randomUUID()}.${format.extension}`
  if (dataFolder()) {
    const isKept = tryToKeep(() => {
      mkdirSync(folder(), { recursive: true })
      writeFileSync(join(folder(), name), bytes)
    })
    if (!isKept) throw notKept()
  } else {
    inMemory.set(name, bytes)
  }
  return `uploads/${name}`
}

/** Keeps the picture that a form brings; gives its path on the static-file host. */
export async function receivePicture(file: unknown) {
  const path = file instanceof File ? keepUpload(new Uint8Array(await file.arrayBuffer()), file.type) : undefined
  if (!path) throw new Refusal('请上传图片文件')
  return { path }
}

/** A picture that was kept, by the last part of its path. */
export function keptUpload(name: string): { bytes: Uint8Array<ArrayBuffer>; type: string } | undefined {
  const extension = NAME.exec(name)?.[1]
  const format = FORMATS.find((known) => known.extension === extension)
  if (!format) return undefined
  try {
    const bytes = dataFolder() ? new Uint8Array(readFileSync(join(folder(), name))) : inMemory.get(name)
    return bytes && { bytes, type: format.type }
  } catch {
    return undefined
  }
}
