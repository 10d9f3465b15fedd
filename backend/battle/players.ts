import type { PkClientMessage, PkMessageCode } from '@/api/pkSocket'
import type { Parent } from '../state'

/** What the server needs of a socket. */
interface Line {
  send: (text: string) => void
  close: (code: number) => void
}

/** What a player is busy with: looking for an opponent, waiting in a room, or a battle. */
export interface Activity {
  /** 'dropped': the connection broke or the app was killed, and the page may well go on without it. */
  leave: (player: Player, how: 'left' | 'dropped') => void
  hear?: (player: Player, frame: PkClientMessage) => void
  /** The player is online again. */
  resume?: (player: Player) => void
  roomNo?: string
}

const NORMAL_CLOSE = 1000
const PAGE_GONE = 1001
/** A little longer than the app goes on trying to reconnect. */
const RECONNECT_WINDOW = 20000

/** A learner at the battle server. Seat and place in the queue outlast a broken connection. */
export class Player {
  bookId = 0
  activity: Activity | undefined
  private line: Line | undefined
  /** Frames that wait for a connection. */
  private outbox: { command: PkMessageCode; data: unknown }[] = []
  private reconnectTimer: NodeJS.Timeout | undefined

  constructor(readonly parent: Parent) {}

  get isOnline() {
    return !!this.line
  }

  tell(command: PkMessageCode, data: unknown = null) {
    this.outbox.push({ command, data })
    this.deliver()
  }

  /** One thing at a time: whatever the player did before is left. */
  turnTo(activity?: Activity) {
    const former = this.activity
    this.activity = activity
    former?.leave(this, 'left')
  }

  connect(line: Line, bookId: number) {
    const former = this.line
    this.line = line
    this.bookId = bookId
    former?.close(NORMAL_CLOSE)
    clearTimeout(this.reconnectTimer)
    this.deliver()
    this.activity?.resume?.(this)
  }

  disconnect(line: Line, code: number) {
    if (line !== this.line) return
    this.line = undefined
    if (code === NORMAL_CLOSE) this.giveUp('left')
    else if (code === PAGE_GONE) this.giveUp('dropped')
    else this.reconnectTimer = setTimeout(() => this.giveUp('dropped'), RECONNECT_WINDOW)
  }

  private deliver() {
    while (this.line && this.outbox[0]) this.line.send(JSON.stringify(this.outbox.shift()))
  }

  private giveUp(how: 'left' | 'dropped') {
    const { activity } = this
    this.activity = undefined
    activity?.leave(this, how)
    this.outbox = []
  }
}

const players = new WeakMap<Parent, Player>()

export function playerOf(parent: Parent) {
  if (!players.has(parent)) players.set(parent, new Player(parent))
  return players.get(parent)!
}
