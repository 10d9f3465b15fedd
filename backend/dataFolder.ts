import { mkdirSync, rmSync } from 'node:fs'
import { connect, createServer } from 'node:net'
import { join } from 'node:path'
import { Refusal } from './refusal'

/* The folder with all that outlives the process: the state, and beside it uploads and recordings. */

let folder = ''
/** Empty when nothing outlives the process. */
export const dataFolder = () => folder
export const useDataFolder = (path: string) => void (folder = path)

export const LOCK = 'lock'

/** A server that was stopped a moment ago may still be writing. */
const LAST_WRITES = 5000

/** Whether nobody holds the lock any more after `patience` ms. */
const isFree = (lock: string, patience: number) =>
  new Promise<boolean>((resolve) => {
    const holder = connect(lock).on('error', () => {})
    // Nobody answered, or whoever did has ended. A connection that is not read would never close.
    holder.on('close', () => resolve(true)).resume()
    holder.setTimeout(patience, () => {
      resolve(false)
      holder.destroy()
    })
  })

/**
 * Claims a folder until the process ends, however it ends: the lock is a socket, and nobody answers at one that
 * was left behind. False when another process has it, and keeps it for `patience` ms.
 */
export async function claimFolder(path: string, patience = LAST_WRITES) {
  const lock = join(path, LOCK)
  if (!(await isFree(lock, patience))) return false
  tryToKeep(() => {
    mkdirSync(path, { recursive: true })
    rmSync(lock, { force: true })
  })
  // A folder that takes no socket takes no data either.
  const claim = createServer().on('error', () => {})
  claim.listen(lock).unref()
  return true
}

let isFailing = false

/** Whether `write` went well. A full disk or a read-only folder is told once, and the server goes on. */
export function tryToKeep(write: () => void) {
  try {
    write()
    isFailing = false
  } catch (error) {
    if (!isFailing) console.error(`Nothing can be saved, and changes are refused until it works again: ${(error as Error).message}`)
    isFailing = true
  }
  return !isFailing
}

/** What becomes of a request whose changes could not be kept. */
export const notKept = () => new Refusal('服务器暂时无法保存数据，请稍后再试')
