import { shallowReactive } from 'vue'
import { PkMessageCode } from '@/api/pkSocket'
import { Lifetime } from '@/phone/lifetime'
import type { Page } from '@/phone/pages'
import { useRecord } from '@/shared/controls/useRecord'
import { findCurrentBook } from '@/shared/study/currentBook'
import { usePkStore } from '@/store/pk'
import type { PkMatchData, PkPlayer } from '@/store/pkMatch'
import type { PkWebSocket } from '../socket/pkWebSocket'
import { cancelFrame, createFrameHandler, getLearner, matchFrame, replacePkWebSocket } from '../socket/protocol'

const MAX_SHOWN_PLAYERS = 3
const DISPLAY_DELAY = 200
const PLAYER_INTERVAL = 1500
const GAME_DELAY = 500
/** The search is cancelled when the page has been hidden for this long. */
const MAX_SEARCH_ABSENCE = 10000

/** Searches for an opponent, and hands the connection and the match to the game page. */
export function startMatching(page: Page<{ model?: string }>) {
  const store = usePkStore()
  const allPlayers: PkPlayer[] = []
  const book = useRecord(findCurrentBook)
  const displayPlayers = shallowReactive<PkPlayer[]>([])
  let pkWs: PkWebSocket | undefined
  let match: PkMatchData | undefined
  let hasSentMatchRequest = false
  let isNavigatingBack = false
  /** The timers that show one player after another, and then open the game page. */
  let displayTimers = new Lifetime()
  /** Set while the page is hidden. */
  let absence: { since: number; timer?: ReturnType<typeof setTimeout> } | undefined

  // `isNavigatingToGame` is stored on the phone. It is still true if the app was closed during a battle.
  store.setNavigatingToGame(false)

  function requestMatch() {
    if (hasSentMatchRequest) return
    hasSentMatchRequest = true
    pkWs?.sendMessage(matchFrame(page.query.model))
  }

  const handlePkMessage = createFrameHandler({
    [PkMessageCode.WAITING_PLAYERS](players) {
      displayTimers.end()
      displayPlayers.length = 0
      if (Array.isArray(players)) void showPlayers(players)
    },
    [PkMessageCode.MATCHED](data) {
      if (!data || !pkWs || isNavigatingBack) return
      match = data as PkMatchData
      store.setPkWebSocket(pkWs)
      store.setMatchData(match)
      store.setNavigatingToGame(true)
      void showPlayers(match.opponent ? [match.opponent] : [])
    },
  })

  async function showPlayers(reported: PkPlayer[]) {
    for (const player of reported) if (!allPlayers.some(({ id }) => id === player.id)) allPlayers.push(player)
    displayTimers.end()
    const timers = (displayTimers = new Lifetime())
    await timers.pause(DISPLAY_DELAY)
    displayPlayers.length = 0
    for (const player of allPlayers.slice(0, MAX_SHOWN_PLAYERS)) {
      if (displayPlayers.length) await timers.pause(PLAYER_INTERVAL)
      displayPlayers.push(player)
    }
    if (displayPlayers.length && store.isNavigatingToGame) timers.after(GAME_DELAY, () => page.replace('/pk/game?pkModal=quick'))
  }

  function sendCancelMessage() {
    try {
      pkWs?.sendMessage(cancelFrame(match?.opponent?.id, match?.roomNo))
    } catch (error) {
      console.error('发送取消消息失败:', error)
    }
  }

  function cancelSearch() {
    displayTimers.end()
    sendCancelMessage()
    pkWs?.close()
    pkWs = undefined
    if (match) store.clearPkStore()
  }

  async function leavePage() {
    // If the page was opened by its address, there is no page to go back to.
    if (!(await page.back())) await page.relaunch('/pk/index')
  }

  function goback() {
    if (isNavigatingBack) return
    isNavigatingBack = true
    displayTimers.end()
    store.setNavigatingToGame(false)
    sendCancelMessage()
    void leavePage()
  }

  /** Connects to the battle server and asks for a match. The server chooses words from the child's book. */
  async function search() {
    if (!getLearner().bookId && !(await book.reload())) return
    if (!page.alive || isNavigatingBack) return
    // If the first attempt to connect fails, `onReconnectSuccess` is called in place of `onOpen`.
    pkWs = replacePkWebSocket({ onOpen: requestMatch, onReconnectSuccess: requestMatch, onMessage: handlePkMessage })
    pkWs.connect()
  }
  page.onReady(search)

  page.onHide(() => {
    // The page is also hidden when the game page replaces it. The app is then not in the background.
    if (page.onTop.value) store.pkWs?.setAppInBackground(true)
    absence = { since: Date.now(), timer: page.after(MAX_SEARCH_ABSENCE, cancelSearch) }
  })

  page.onShow(() => {
    if (!absence) return
    const isTooLate = Date.now() - absence.since >= MAX_SEARCH_ABSENCE
    clearTimeout(absence.timer)
    absence = undefined
    store.pkWs?.setAppInBackground(false)
    if (!isTooLate) return
    cancelSearch()
    void leavePage()
  })

  page.onUnload(() => (store.isNavigatingToGame ? displayTimers.end() : cancelSearch()))

  return { displayPlayers, book, search, goback }
}
