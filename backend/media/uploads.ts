import { randomUUID } from 'node:crypto'
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { dataFolder, savingFailed, tryToSave } from '../dataFolder'
import { Refusal } from '../refusal'

/** Bytes. */
const MAX_SIZE = 10 * 1024 * 1024
const FILE_NAME = /^[\da-f-]{36}\.([a-z]+)$/

/** A file's format is recognised by its first bytes, as the type that the client sends may be wrong. */
const FORMATS = [
  { extension: 'png', type: 'image/png', start: /^\x89PNG\r\n/ },
  { extension: 'jpg', type: 'image/jpeg', start: /^\xff\xd8\xff/ },
  { extension: 'gif', type: 'image/gif', start: /^GIF8/ },
  { extension: 'webp', type: 'image/webp', start: /^RIFF[^]{4}WEBP/ },
]

const inMemory = new Map<string, Uint8Array<ArrayBuffer>>()
const folder = () => join(dataFolder(), 'uploads')

/** Stores a picture and returns its path on the static-file host, or undefined if the file is no picture or too large. */
export function storeUpload(bytes: Uint8Array<ArrayBuffer>, type: string): string | undefined {
  const start = Buffer.from(bytes.subarray(0, 12)).toString('latin1')
  const format = type.startsWith('image/') && bytes.length <= MAX_SIZE && FORMATS.find((candidate) => candidate.start.test(start))
  if (!format) return undefined
  const name = `${randomUUID()}.${format.extension}`
  if (dataFolder()) {
    const isSaved = tryToSave(() => {
      mkdirSync(folder(), { recursive: true })
      writeFileSync(join(folder(), name), bytes)
    })
    if (!isSaved) throw savingFailed()
  } else {
    inMemory.set(name, bytes)
  }
  return `uploads/${name}`
}

/** Stores a picture from a field of the request's form. Refuses all other values. */
export async function receivePicture(file: unknown) {
  const path = file instanceof File ? storeUpload(new Uint8Array(await file.arrayBuffer()), file.type) : undefined
  if (!path) throw new Refusal('请上传图片文件')
  return { path }
}

/** Returns a stored picture, given the last part of its path. */
export function findUpload(name: string): { bytes: Uint8Array<ArrayBuffer>; type: string } | undefined {
  const extension = FILE_NAME.exec(name)?.[1]
  const format = FORMATS.find((candidate) => candidate.extension === extension)
  if (!format) return undefined
  try {
    const bytes = dataFolder() ? new Uint8Array(readFileSync(join(folder(), name))) : inMemory.get(name)
    return bytes && { bytes, type: format.type }
  } catch {
    return undefined
  }
}
