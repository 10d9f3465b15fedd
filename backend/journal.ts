import { closeSync, openSync, readFileSync, renameSync, writeFileSync, writeSync } from 'node:fs'
import { join } from 'node:path'
import { apply, type Change } from './changes'

/* The state on the disk: `state.json` holds it as it once was, `changes.jsonl` what has changed since, a line for each answer. */

const filesIn = (folder: string) => ({ whole: join(folder, 'state.json'), changes: join(folder, 'changes.jsonl') })

/** The state that an earlier run left; undefined when there is none. */
export function readState(folder: string): unknown {
  const { whole, changes } = filesIn(folder)
  const state = readIfThere(whole)
  if (state === undefined) return undefined
  const root = JSON.parse(state) as object
  // What follows the last line break was never confirmed.
  const lines = (readIfThere(changes) ?? '').split('\n').slice(0, -1)
  for (const line of lines) for (const change of JSON.parse(line) as Change[]) apply(root, change)
  return root
}

function readIfThere(file: string) {
  try {
    return readFileSync(file, 'utf8')
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return undefined
    throw error
  }
}

/** By so much the journal may grow before it is folded into the whole. */
const LONGEST = 32 * 1024 * 1024

export class Journal {
  private readonly file: number
  private length = 0

  /** Writes `state` whole. The changes of an earlier journal are in it, so that they do no harm if the process ends in between. */
  constructor(folder: string, state: object) {
    const { whole, changes } = filesIn(folder)
    writeFileSync(`${whole}.new`, JSON.stringify(state))
    renameSync(`${whole}.new`, whole)
    this.file = openSync(changes, 'w')
  }

  get isLong() {
    return this.length > LONGEST
  }

  /** Writes at the end of the last complete line: what a full disk left of another is written over. */
  add(changes: Change[]) {
    const line = Buffer.from(`${JSON.stringify(changes)}\n`)
    for (let done = 0; done < line.length;) done += writeSync(this.file, line, done, line.length - done, this.length + done)
    this.length += line.length
  }

  close() {
    closeSync(this.file)
  }
}
