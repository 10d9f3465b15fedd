/*
 * Files of the app. A file made here or picked by the user has a local path that pictures and
 * players can show and that the functions below can read.
 */

const files = new Map<string, File>()

/** Keeps `data` as a temporary file and gives its path. */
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

/** Hands a file to the user: the browser's download stands for the phone's file viewer. */
export async function openDocument(path: string) {
  const file = await readFile(path)
  const link = document.createElement('a')
  link.href = path
  link.download = file.name
  link.click()
}
