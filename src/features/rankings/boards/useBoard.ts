import { shallowRef } from 'vue'
import type { Board } from './boards'

/** A board that stays as it is until the latest request brings another. */
export function useBoard(empty: Board, failure: string) {
  const board = shallowRef(empty)
  let latest = 0

  async function load(request: () => Promise<Board | undefined>) {
    const turn = ++latest
    try {
      const answer = await request()
      if (answer && turn === latest) board.value = answer
    } catch (error) {
      console.error(failure, error)
    }
  }

  return { board, load }
}
