import type { PkClientMessage, PkMessageCode } from '@/api/pkSocket'
import type { Parent } from '../state'

/** The part of a socket that is used here. */
interface Connection {
  send: (text: string) => void
  close: (code: number) => void
}

/** What a player is doing: searching an opponent, waiting in a room, or playing. */
export interface Activity {
  /**
   * 'dropped': the page was closed, or the player has been offline for too long. In the latter case, the app may still go on with the
   * battle.
   */
  onLeave: (player: Player, reason: 'left' | 'dropped') => void
  onMessage?: (player: Player, frame: PkClientMessage) => void
  onReconnect?: (player: Player) => void
  roomNo?: string
}

/** Close codes of a socket. */
const NORMAL_CLOSE = 1000
const PAGE_GONE = 1001
/** After this time offline, a player leaves their activity. The app stops trying to reconnect a little earlier. */
const RECONNECT_WINDOW = 20000

/** A learner at the battle server. They keep their activity if the connection breaks and they reconnect in time. */
export class Player {
  bookId = 0
  activity: Activity | undefined
  private connection: Connection | undefined
  /** Messages that are sent as soon as the player is online. */
  private outbox: { command: PkMessageCode; data: unknown }[] = []
  private reconnectTimer: NodeJS.Timeout | undefined

  constructor(readonly parent: Parent) {}

  get isOnline() {
    return !!this.connection
  }

  send(command: PkMessageCode, data: unknown = null) {
    this.outbox.push({ command, data })
    this.sendOutbox()
  }

  /** Leaves the current activity, and begins another if one is given. */
  switchTo(activity?: Activity) {
    const previous = this.activity
    this.activity = activity
    previous?.onLeave(this, 'left')
  }

  connect(connection: Connection, bookId: number) {
    const previous = this.connection
    this.connection = connection
    this.bookId = bookId
    previous?.close(NORMAL_CLOSE)
    clearTimeout(this.reconnectTimer)
    this.sendOutbox()
    this.activity?.onReconnect?.(this)
  }

  disconnect(connection: Connection, code: number) {
    if (connection !== this.connection) return
    this.connection = undefined
    if (code === NORMAL_CLOSE) this.endActivity('left')
    else if (code === PAGE_GONE) this.endActivity('dropped')
    else this.reconnectTimer = setTimeout(() => this.endActivity('dropped'), RECONNECT_WINDOW)
  }

  private sendOutbox() {
    while (this.connection && this.outbox[0]) this.connection.send(JSON.stringify(this.outbox.shift()))
  }

  private endActivity(reason: 'left' | 'dropped') {
    const { activity } = this
    this.activity = undefined
    activity?.onLeave(this, reason)
    this.outbox = []
  }
}

const players = new WeakMap<Parent, Player>()

export function playerOf(parent: Parent) {
  if (!players.has(parent)) players.set(parent, new Player(parent))
  return players.get(parent)!
}
