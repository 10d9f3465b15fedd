/*
 * Tests battles between players, from the search for an opponent to the return of the entry fee.
 * Each player is a parent with a fake socket that collects the messages from the server, while
 * rooms are created and joined through the HTTP API. Messages are handled synchronously, so most
 * tests can check the result right after `send`. Timeouts run on fake timers and happen when a
 * test advances them.
 */
import { EventEmitter } from 'node:events'
import type { IncomingMessage } from 'node:http'
import { beforeEach, expect, test, vi } from 'vitest'
import type { WebSocket } from 'ws'
import type { PkMatchData } from '@/store/pkMatch'
import { battle } from '.'
import { newClient } from '../testing'
import { setOwnLobby } from './lobby'

/*
 * The numbers are message codes of `PkMessageCode`: 3000 asks for an opponent, 3003 brings the match, 3006 is an answer, 3010 an absence,
 * 3012 enters a room; 3007, 3008 and 3015 leave.
 */

const COINS = 10

// Only the timeouts are faked; promises and the date stay real, so the HTTP requests of the room
// tests can still be awaited.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }))

function newPlayer() {
  const client = newClient({ coins: COINS })
  // Shared by all connections of the player, so messages that arrive after a reconnection are
  // added to the earlier ones.
  const received: { command: number; data: unknown }[] = []
  const connect = () => {
    // Has just what the tests need of a WebSocket: events, `send` and `close`. Messages are parsed
    // at once, so tests compare objects.
    const socket = Object.assign(new EventEmitter(), { send: (text: string) => received.push(JSON.parse(text)), close() {} })
    const url = `${battle.path}?id=${client.parent.id}&bookId=4101`
    return { socket, handleMessage: battle.connect(socket as unknown as WebSocket, { url } as IncomingMessage) }
  }
  let connection = connect()
  return {
    ...client,
    received,
    commands: () => received.map(({ command }) => command),
    // Finds the first match and is undefined before there is one, despite the cast.
    match: () => received.find(({ command }) => command === 3003)?.data as PkMatchData,
    // Passes a buffer and false for "not binary", the form in which `ws` delivers a text message.
    send: (code: number | string, rest = {}) => connection.handleMessage(Buffer.from(JSON.stringify({ code, ...rest })), false),
    disconnect: (code: number) => connection.socket.emit('close', code),
    reconnect: () => (connection = connect()),
  }
}

function newPlayers() {
  const players = [newPlayer(), newPlayer(), newPlayer()] as const
  setOwnLobby(
    players.map(({ parent }) => parent.id),
    {},
  )
  return players
}

/**
 * Anna waits and Ben completes the pair. By then each has received 3002 and 3003, which the tests
 * skip with `slice(2)`.
 */
function startMatch() {
  const [anna, ben] = newPlayers()
  for (const player of [anna, ben]) player.send(3000, { mode: '1' })
  return { anna, ben, roomNo: anna.match().roomNo, coins: () => [anna.parent.coins, ben.parent.coins] }
}

test('two players with the same mode get the same questions; a third player gets a robot that makes mistakes', () => {
  const [anna, ben, cleo] = newPlayers()
  anna.send(3000, { mode: '2' })
  // Cleo asks between the two others with another mode, so matching by order alone would pair her
  // with Anna.
  cleo.send(3000, { mode: '1' })
  ben.send(3000, { mode: '2' })
  // Long enough for Cleo, who finds nobody, to be given a robot.
  vi.advanceTimersByTime(6000)
  expect(anna.commands()).toEqual([3002, 3003])
  expect(anna.match()).toMatchObject({ questions: ben.match().questions, opponent: { id: ben.parent.id, model: 2, playerType: 1 } })

  const { opponent, questions, pkAnswerItemVOS } = cleo.match()
  // Looks up each answer of the robot among the choices of its question; the flag is 1 for the
  // right one.
  const flags = questions.map(
    ({ paraphraseVoList }, index) => paraphraseVoList!.find(({ paraphrase }) => paraphrase === pkAnswerItemVOS![index]!.answer)?.flag,
  )
  // Player type 2 is the robot. Both flags in the set mean that it has at least one right and one
  // wrong answer.
  expect([opponent?.playerType, new Set(flags)]).toEqual([2, new Set([0, 1])])
})

test('players who have cancelled or are offline are not matched; a player who reconnects is', () => {
  const [anna, ben, cleo] = newPlayers()
  anna.send(3000)
  anna.send(3001)
  // Cancelling a second time must not put Anna back into the search.
  anna.send(3001)
  ben.send(3000)
  ben.disconnect(1006)
  cleo.send(3000)
  // Anna has cancelled and Ben is offline, so Cleo just waits until Ben reconnects.
  expect(cleo.commands()).toEqual([3002])
  ben.reconnect()
  expect([cleo.match().opponent?.id, anna.commands()]).toEqual([ben.parent.id, [3002]])
})

test('answers and absences are forwarded to the opponent; one who is offline gets them after reconnecting', () => {
  const { anna, ben, roomNo } = startMatch()
  ben.disconnect(1006)
  // A code without a meaning is not forwarded, and the messages after it still are.
  anna.send('999')
  anna.send(3006, { roomNo, data: { wordId: 1, score: 9, addScore: 9, combo: 1 } })
  anna.send(3010, { roomNo })
  ben.reconnect()
  // Ben came back in time, so the match does not end however long it lasts: no 3008 follows.
  vi.advanceTimersByTime(60000)
  // The opponent gets the answer without `combo`, wrapped in `PkProgress`.
  expect(ben.received.slice(2)).toEqual([
    { command: 3006, data: { PkProgress: { wordId: 1, score: 9, addScore: 9 } } },
    { command: 3010, data: null },
  ])
})

type Ending = (match: ReturnType<typeof startMatch>) => unknown

// The columns are the name, the ending, the coins of Anna and Ben, and the codes sent to Ben after
// the start. The entry fee is 2, so 8 means that it was lost or is still held, and 10 that it was
// returned. If both leave, the first pays and the second gets the fee back. Room '1' is not their
// room, so leaving it changes nothing.
test.each<[string, Ending, number[], number[]]>([
  ['both leave, Anna first', ({ anna, ben }) => [anna, ben].map((player) => player.send(3008, { deduct: 1 })), [COINS - 2, COINS], [3008]],
  ['Anna leaves without losing the entry fee', ({ anna }) => anna.send(3008, { deduct: 0 }), [COINS, COINS], [3008]],
  ['Anna loses the connection for good', ({ anna }) => [anna.disconnect(1006), vi.advanceTimersByTime(20000)], [COINS, COINS], [3008]],
  ['Anna cancels before Ben has opened the game', ({ anna, ben }) => [anna.send(3008), ben.send(3006)], [COINS, COINS], [3008, 3008]],
  ['Anna leaves while Ben is offline', ({ anna, ben }) => [ben.disconnect(1006), anna.send(3007), ben.reconnect()], [COINS, COINS], []],
  ['the battle is finished', ({ anna }) => [anna.send(3009), anna.disconnect(1000)], [COINS - 2, COINS - 2], []],
  ['Anna leaves another room', ({ anna }) => anna.send(3015, { roomNo: '1', deduct: 1 }), [COINS - 2, COINS - 2], []],
])('%s: the coins of both, and the messages to Ben', (_, end, coins, commands) => {
  const match = startMatch()
  end(match)
  expect([match.coins(), match.ben.commands().slice(2)]).toEqual([coins, commands])
})

async function createRoom() {
  const [owner, guest, stranger] = newPlayers()
  const { roomNo } = (await owner.post<{ roomNo: string }>('/pk/createRoomQuestion', { bookId: 4101, model: '2' })).data
  // Returns the code of the reply: 0 if the player has joined, 500 if refused.
  const join = async (player: typeof guest) => (await player.get(`/pk/joinRoom?roomNo=${encodeURIComponent(roomNo)}`)).code
  return { owner, guest, stranger, roomNo, join }
}

test('the battle of a room starts when a guest has both joined and entered; nobody else can join then', async () => {
  const { owner, guest, stranger, roomNo, join } = await createRoom()
  // The guest enters before joining, which does not start the battle.
  for (const player of [owner, stranger, guest]) player.send(3012, { roomNo })
  // A stranger cannot clear the room: the guest can still join below.
  await stranger.get(`/pk/cleanRoom?roomNo=${encodeURIComponent(roomNo)}`)
  expect([await join(owner), owner.commands()]).toEqual([500, []])
  expect(await join(guest)).toBe(0)
  // The guest has to enter again after joining; this message starts the battle for both.
  guest.send(3012, { roomNo })
  expect([owner.commands(), guest.commands(), stranger.commands()]).toEqual([[3013, 3003], [3013, 3003], [3015]])
  expect([guest.match().opponent, await join(stranger)]).toMatchObject([{ id: owner.parent.id, model: 2 }, 500])
})

test('a classmate who leaves after losing the connection gets the entry fee back', async () => {
  const { owner, guest, roomNo, join } = await createRoom()
  await join(guest)
  for (const player of [owner, guest]) player.send(3012, { roomNo })
  expect(guest.parent.coins).toBe(COINS - 2)
  guest.disconnect(1006)
  guest.reconnect()
  // Although `deduct` is 1, the fee is returned, as the lost connection had already ended the
  // battle.
  guest.send(3015, { roomNo, deduct: 1 })
  expect([owner.parent.coins, guest.parent.coins]).toEqual([COINS, COINS])
})

test('a room closes when its owner leaves, opens again when the owner returns, and expires', async () => {
  const { owner, guest, roomNo, join } = await createRoom()
  owner.send(3012, { roomNo })
  // No battle has begun, so leaving costs nothing even with `deduct`.
  owner.send(3015, { roomNo, deduct: 1 })
  expect([await join(guest), owner.parent.coins]).toEqual([500, COINS])
  owner.send(3012, { roomNo })
  expect(await join(guest)).toBe(0)
  // The owner is still in the room, but after 100 seconds it has expired.
  vi.advanceTimersByTime(100000)
  expect(await join(guest)).toBe(500)
})
