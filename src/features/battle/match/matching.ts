import { shallowReactive } from 'vue'
import { PkMessageCode } from '@/api/pkSocket'
import { Lifetime } from '@/phone/lifetime'
import type { Page } from '@/phone/pages'
import { useRecord } from '@/shared/controls/useRecord'
import { findCurrentBook } from '@/shared/study/currentBook'
import { usePkStore } from '@/store/pk'
import type { PkMatchData, PkPlayer } from '@/store/pkMatch'
import type { PkWebSocket } from '../socket/pkWebSocket'
import { byCommand, cancelFrame, learner, learnersSocket, matchFrame } from '../socket/protocol'

const SLOTS = 3
const BEFORE_DISPLAY = 200
const BETWEEN_PLAYERS = 1500
const BEFORE_GAME = 500
const LONGEST_AWAY = 10000

/** The search for an opponent, from the page's opening until it hands its connection to the game. */
export function startMatching(page: Page<{ model?: string }>) {
  const store = usePkStore()
  const allPlayers: PkPlayer[] = []
  const book = useRecord(findCurrentBook)
  const displayPlayers = shallowReactive<PkPlayer[]>([])
  let pkWs: PkWebSocket | undefined
  let match: PkMatchData | undefined
  let hasSentMatchRequest = false
  let isNavigatingBack = false
  /** The timers of the players' display, with the move to the game at its end. */
  let display = new Lifetime()
  let away: { since: number; timer?: ReturnType<typeof setTimeout> } | undefined

  // An earlier run may have ended in a battle and left the flag in storage.
  store.setNavigatingToGame(false)

  function requestMatch() {
    if (hasSentMatchRequest) return
    hasSentMatchRequest = true
    pkWs?.sendMessage(matchFrame(page.query.model))
  }

  const handlePkMessage = byCommand({
    [PkMessageCode.WAITING_PLAYERS](players) {
      display.end()
      displayPlayers.length = 0
      if (Array.isArray(players)) showPlayers(players)
    },
    [PkMessageCode.MATCHED](data) {
      if (!data || !pkWs || isNavigatingBack) return
      match = data as PkMatchData
      store.setPkWebSocket(pkWs)
      store.setMatchData(match)
      store.setNavigatingToGame(true)
      showPlayers(match.opponent ? [match.opponent] : [])
    },
  })

  async function showPlayers(reported: PkPlayer[]) {
    for (const player of reported) if (!allPlayers.some(({ id }) => id === player.id)) allPlayers.push(player)
    display.end()
    const run = (display = new Lifetime())
    await run.pause(BEFORE_DISPLAY)
    displayPlayers.length = 0
    for (const player of allPlayers.slice(0, SLOTS)) {
      if (displayPlayers.length) await run.pause(BETWEEN_PLAYERS)
      displayPlayers.push(player)
    }
    if (displayPlayers.length && store.isNavigatingToGame) run.after(BEFORE_GAME, () => page.replace('/pk/game?pkModal=quick'))
  }

  function sendCancelMessage() {
    try {
      pkWs?.sendMessage(cancelFrame(match?.opponent?.id, match?.roomNo))
    } catch (error) {
      console.error('发送取消消息失败:', error)
    }
  }

  function giveUp() {
    display.end()
    sendCancelMessage()
    pkWs?.close()
    pkWs = undefined
    if (match) store.clearPkStore()
  }

  async function leavePage() {
    // Opened by its address, the page has none below it.
    if (!(await page.back())) await page.relaunch('/pk/index')
  }

  function goback() {
    if (isNavigatingBack) return
    isNavigatingBack = true
    display.end()
    store.setNavigatingToGame(false)
    sendCancelMessage()
    void leavePage()
  }

  /** The battle is about the words of the child's book. */
  async function search() {
    if (!learner().bookId && !(await book.reload())) return
    if (!page.alive || isNavigatingBack) return
    // When the very first try fails, it is a retry that opens first.
    pkWs = learnersSocket({ onOpen: requestMatch, onReconnectSuccess: requestMatch, onMessage: handlePkMessage })
    pkWs.connect()
  }
  page.onReady(search)

  page.onHide(() => {
    // A page that gives way to another is hidden too, but the app is not in the background then.
    if (page.onTop.value) store.pkWs?.setAppInBackground(true)
    away = { since: Date.now(), timer: page.after(LONGEST_AWAY, giveUp) }
  })

  page.onShow(() => {
    if (!away) return
    const tooLong = Date.now() - away.since >= LONGEST_AWAY
    clearTimeout(away.timer)
    away = undefined
    store.pkWs?.setAppInBackground(false)
    if (!tooLong) return
    giveUp()
    void leavePage()
  })

  page.onUnload(() => (store.isNavigatingToGame ? display.end() : giveUp()))

  return { displayPlayers, book, search, goback }
}
