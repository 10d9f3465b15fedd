import { closeSync, openSync, readFileSync, renameSync, writeFileSync, writeSync } from 'node:fs'
import { join } from 'node:path'
import { applyChange, type Change } from './changes'

/*
 * The state on the disk. `state.json` holds the whole state as it was when the file was written, and `changes.jsonl` the changes
 * since then, one line for each request.
 */

const filesIn = (folder: string) => ({ stateFile: join(folder, 'state.json'), changesFile: join(folder, 'changes.jsonl') })

/** Returns the state that was saved in the folder, or undefined if there is none. */
export function readState(folder: string): unknown {
  const { stateFile, changesFile } = filesIn(folder)
  const state = readIfExists(stateFile)
  if (state === undefined) return undefined
  const root = JSON.parse(state) as object
  // Drops an incomplete last line: the process ended while it was written, before the request was answered.
  const lines = (readIfExists(changesFile) ?? '').split('\n').slice(0, -1)
  for (const line of lines) for (const change of JSON.parse(line) as Change[]) applyChange(root, change)
  return root
}

function readIfExists(file: string) {
  try {
    return readFileSync(file, 'utf8')
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return undefined
    throw error
  }
}

/** In bytes. When `changes.jsonl` is larger, the whole state is written anew. */
const MAX_JOURNAL_SIZE = 32 * 1024 * 1024

export class Journal {
  private readonly file: number
  private length = 0

  /** Writes the whole state, and begins an empty list of changes. */
  constructor(folder: string, state: object) {
    const { stateFile, changesFile } = filesIn(folder)
    writeFileSync(`${stateFile}.new`, JSON.stringify(state))
    renameSync(`${stateFile}.new`, stateFile)
    // If the process ends before this line, the next start applies the old changes to the new state. That does no harm, as the new
    // state already contains them.
    this.file = openSync(changesFile, 'w')
  }

  get isLong() {
    return this.length > MAX_JOURNAL_SIZE
  }

  /** Adds a line. If a full disk has cut off the previous attempt, its incomplete line is overwritten. */
  add(changes: Change[]) {
    const line = Buffer.from(`${JSON.stringify(changes)}\n`)
    for (let written = 0; written < line.length;) {
      written += writeSync(this.file, line, written, line.length - written, this.length + written)
    }
    this.length += line.length
  }

  close() {
    closeSync(this.file)
  }
}
