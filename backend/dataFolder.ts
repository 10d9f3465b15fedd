import { mkdirSync, rmSync } from 'node:fs'
import { connect, createServer } from 'node:net'
import { join } from 'node:path'
import { Refusal } from './refusal'

/* The folder in which the back-end saves its state, uploads and recordings. */

let folder = ''
/** Returns an empty text if nothing is to be saved, as in tests. */
export const dataFolder = () => folder
export const setDataFolder = (path: string) => void (folder = path)

export const LOCK_NAME = 'lock'

/** How long to wait for another server to release the folder: it may have been stopped, and still be writing. */
const LOCK_TIMEOUT = 5000

/** Waits until no process listens at the lock. Returns false if one still does after `timeout`. */
const waitForRelease = (lock: string, timeout: number) =>
  new Promise<boolean>((resolve) => {
    const connection = connect(lock).on('error', () => {})
    // The connection closes at once if no process listens, else when that process ends. Unless it is read, it never closes.
    connection.on('close', () => resolve(true)).resume()
    connection.setTimeout(timeout, () => {
      resolve(false)
      connection.destroy()
    })
  })

/**
 * Locks a data folder, so that no second server writes to it. Returns false if another process still holds the lock after
 * `timeout`. The lock is a socket at which this process listens: it is released even if the process crashes.
 */
export async function lockFolder(path: string, timeout = LOCK_TIMEOUT) {
  const lock = join(path, LOCK_NAME)
  if (!(await waitForRelease(lock, timeout))) return false
  tryToSave(() => {
    mkdirSync(path, { recursive: true })
    rmSync(lock, { force: true })
  })
  // An error means that the folder can't be written to. Saving the state will report that.
  const listener = createServer().on('error', () => {})
  listener.listen(lock).unref()
  return true
}

let isFailing = false

/** Returns whether `write` succeeded. Of several failures in a row, as on a full disk, only the first is logged. */
export function tryToSave(write: () => void) {
  try {
    write()
    isFailing = false
  } catch (error) {
    if (!isFailing) console.error(`Nothing can be saved, and changes are refused until it works again: ${(error as Error).message}`)
    isFailing = true
  }
  return !isFailing
}

/** Returns the refusal of a request whose changes could not be saved. */
export const savingFailed = () => new Refusal('服务器暂时无法保存数据，请稍后再试')
