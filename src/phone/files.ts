/*
 * Temporary files: recordings, drawn pictures, and what the user has picked. Each has a local path, which `<img>`, players and the
 * functions below accept.
 */

const files = new Map<string, File>()

/** Stores `data` as a temporary file and returns its path. */
export function keepFile(data: Blob, name: string) {
  const file = new File([data], name, { type: data.type })
  const path = URL.createObjectURL(file)
  files.set(path, file)
  return path
}

export function releaseFile(path: string) {
  URL.revokeObjectURL(path)
  files.delete(path)
}

export async function readFile(path: string) {
  const file = files.get(path)
  if (!file) throw new Error(`no file at "${path}"`)
  return file
}

/** Downloads the file. A real phone would open it in its file viewer. */
export async function openDocument(path: string) {
  const file = await readFile(path)
  const link = document.createElement('a')
  link.href = path
  link.download = file.name
  link.click()
}
