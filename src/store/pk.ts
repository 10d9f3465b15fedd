import { defineStore } from 'pinia'
import { shallowRef, watch } from 'vue'
import { getStored, readStoredRecord, store } from '@/phone/storage'
import type { PkMatchData } from './pkMatch'

/** The connection to the battle server. The match page opens it, and the game page goes on with it. */
interface PkConnection {
  readonly isConnected: boolean
  sendMessage: (frame: object) => void
  setOnMessage: (callback: (frame: unknown) => void) => void
  setOnConnection: (callback: (isConnected: boolean) => void) => void
  setAppInBackground: (isBackground: boolean) => void
  close: () => void
  closeWhenSent: () => void
}

const KEY = 'pk'

const readStored = () => readStoredRecord<{ matchData?: PkMatchData | null; isNavigatingToGame?: boolean }>(KEY) ?? {}

/** The current battle, which the match page passes to the game page. It is stored on the phone, except for the connection. */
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

  /** Closes the connection and removes its match from the store. Does nothing if there is no connection. */
  function closePkWebSocket() {
    if (!pkWs.value) return
    try {
      pkWs.value.close()
    } catch (error) {
      console.error('关闭 PK WebSocket 失败:', error)
    }
    clearPkStore()
  }

  return { pkWs, matchData, isNavigatingToGame, setPkWebSocket, setMatchData, setNavigatingToGame, clearPkStore, closePkWebSocket }
})

/* "gameStauts" in the phone's storage tells all windows of the app whether a battle is running. It becomes empty when the battle ends. */

export const isBattleRunning = () => !!getStored('gameStauts')
export const storeGameStauts = (value: true | 'playing' | '') => store('gameStauts', value)
