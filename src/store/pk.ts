import { defineStore } from 'pinia'
import { shallowRef, watch } from 'vue'
import { getStored, readStoredRecord, store } from '@/phone/storage'
import type { PkMatchData } from './pkMatch'

/** What the battle pages ask of the socket client that they hand to each other. */
interface PkConnection {
  readonly isConnected: boolean
  sendMessage: (frame: object) => void
  setOnMessage: (callback: (frame: unknown) => void) => void
  setOnConnection: (callback: (isThere: boolean) => void) => void
  setAppInBackground: (isBackground: boolean) => void
  close: () => void
  closeWhenSent: () => void
}

const KEY = 'pk'

const readStored = () => readStoredRecord<{ matchData?: PkMatchData | null; isNavigatingToGame?: boolean }>(KEY) ?? {}

/** The battle under way, from the match page to the game page. Its connection is never stored. */
export const usePkStore = defineStore('pk', () => {
  const stored = readStored()
  const pkWs = shallowRef<PkConnection | null>(null)
  const matchData = shallowRef(stored.matchData ?? null)
  const isNavigatingToGame = shallowRef(stored.isNavigatingToGame === true)

  watch(
    () => JSON.stringify({ matchData: matchData.value, isNavigatingToGame: isNavigatingToGame.value }),
    (text) => store(KEY, text),
    { flush: 'sync' },
  )

  const setPkWebSocket = (ws: PkConnection | null) => void (pkWs.value = ws)
  const setMatchData = (data: PkMatchData) => void (matchData.value = data)
  const setNavigatingToGame = (value: boolean) => void (isNavigatingToGame.value = value)

  function clearPkStore() {
    pkWs.value = null
    matchData.value = null
    isNavigatingToGame.value = false
  }

  /** Closes a connection that is still held and forgets its match. Without one, nothing changes. */
  function closeHeldSocket() {
    if (!pkWs.value) return
    try {
      pkWs.value.close()
    } catch (error) {
      console.error('关闭 PK WebSocket 失败:', error)
    }
    clearPkStore()
  }

  return { pkWs, matchData, isNavigatingToGame, setPkWebSocket, setMatchData, setNavigatingToGame, clearPkStore, closeHeldSocket }
})

/* "gameStauts" tells the game page, at each show, whether a battle may be running. Only empty or not matters. */

export const isBattleRunning = () => !!getStored('gameStauts')
export const storeGameStauts = (value: true | 'playing' | '') => store('gameStauts', value)
