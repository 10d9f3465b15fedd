import { EventEmitter } from 'node:events'
import type { IncomingMessage } from 'node:http'
import { beforeEach, expect, test, vi } from 'vitest'
import type { WebSocket } from 'ws'
import type { PkMatchData } from '@/store/pkMatch'
import { battle } from '.'
import { newClient } from '../testing'
import { setApart } from './lobby'

const COINS = 10

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }))

function newPlayer() {
  const client = newClient({ coins: COINS })
  const heard: { command: number; data: unknown }[] = []
  const connect = () => {
    const socket = Object.assign(new EventEmitter(), { send: (text: string) => heard.push(JSON.parse(text)), close() {} })
    const url = `${battle.path}?id=${client.parent.id}&bookId=4101`
    return { socket, listener: battle.connect(socket as unknown as WebSocket, { url } as IncomingMessage) }
  }
  let line = connect()
  return {
    ...client,
    heard,
    commands: () => heard.map(({ command }) => command),
    match: () => heard.find(({ command }) => command === 3003)?.data as PkMatchData,
    say: (code: number | string, rest = {}) => line.listener(Buffer.from(JSON.stringify({ code, ...rest })), false),
    hangUp: (code: number) => line.socket.emit('close', code),
    reconnect: () => (line = connect()),
  }
}

function newPlayers() {
  const players = [newPlayer(), newPlayer(), newPlayer()] as const
  setApart(
    players.map(({ parent }) => parent.id),
    {},
  )
  return players
}

function matched() {
  const [anna, ben] = newPlayers()
  for (const player of [anna, ben]) player.say(3000, { mode: '1' })
  return { anna, ben, roomNo: anna.match().roomNo, coins: () => [anna.parent.coins, ben.parent.coins] }
}

test('two who want the same mode get the same questions; a third gets a robot that makes mistakes', () => {
  const [anna, ben, cleo] = newPlayers()
  anna.say(3000, { mode: '2' })
  cleo.say(3000, { mode: '1' })
  ben.say(3000, { mode: '2' })
  vi.advanceTimersByTime(6000)
  expect(anna.commands()).toEqual([3002, 3003])
  expect(anna.match()).toMatchObject({ questions: ben.match().questions, opponent: { id: ben.parent.id, model: 2, playerType: 1 } })

  const { opponent, questions, pkAnswerItemVOS } = cleo.match()
  const flags = questions.map(
    ({ paraphraseVoList }, index) => paraphraseVoList!.find(({ paraphrase }) => paraphrase === pkAnswerItemVOS![index]!.answer)?.flag,
  )
  expect([opponent?.playerType, new Set(flags)]).toEqual([2, new Set([0, 1])])
})

test('nobody is matched who has cancelled or is offline; the place in the queue outlasts a drop', () => {
  const [anna, ben, cleo] = newPlayers()
  anna.say(3000)
  anna.say(3001)
  anna.say(3001)
  ben.say(3000)
  ben.hangUp(1006)
  cleo.say(3000)
  expect(cleo.commands()).toEqual([3002])
  ben.reconnect()
  expect([cleo.match().opponent?.id, anna.commands()]).toEqual([ben.parent.id, [3002]])
})

test('answers and absences are passed on, also across a drop', () => {
  const { anna, ben, roomNo } = matched()
  ben.hangUp(1006)
  anna.say('999')
  anna.say(3006, { roomNo, data: { wordId: 1, score: 9, addScore: 9, combo: 1 } })
  anna.say(3010, { roomNo })
  ben.reconnect()
  vi.advanceTimersByTime(60000)
  expect(ben.heard.slice(2)).toEqual([
    { command: 3006, data: { PkProgress: { wordId: 1, score: 9, addScore: 9 } } },
    { command: 3010, data: null },
  ])
})

type Ending = (battle: ReturnType<typeof matched>) => unknown

test.each<[string, Ending, number[], number[]]>([
  ['both walk out', ({ anna, ben }) => [anna, ben].map((player) => player.say(3008, { deduct: 1 })), [COINS - 2, COINS], [3008]],
  ['one was away', ({ anna }) => anna.say(3008, { deduct: 0 }), [COINS, COINS], [3008]],
  ['one never comes back', ({ anna }) => [anna.hangUp(1006), vi.advanceTimersByTime(20000)], [COINS, COINS], [3008]],
  ['one cancels before the other is in the game', ({ anna, ben }) => [anna.say(3008), ben.say(3006)], [COINS, COINS], [3008, 3008]],
  ['one leaves while the other is offline', ({ anna, ben }) => [ben.hangUp(1006), anna.say(3007), ben.reconnect()], [COINS, COINS], []],
  ['it is played to the end', ({ anna }) => [anna.say(3009), anna.hangUp(1000)], [COINS - 2, COINS - 2], []],
  ['another room is left', ({ anna }) => anna.say(3015, { roomNo: '1', deduct: 1 }), [COINS - 2, COINS - 2], []],
])('stakes and news when %s', (_, end, coins, news) => {
  const duel = matched()
  end(duel)
  expect([duel.coins(), duel.ben.commands().slice(2)]).toEqual([coins, news])
})

async function invited() {
  const [owner, guest, stranger] = newPlayers()
  const { roomNo } = (await owner.post<{ roomNo: string }>('/pk/createRoomQuestion', { bookId: 4101, model: '2' })).data
  const join = async (player: typeof guest) => (await player.get(`/pk/joinRoom?roomNo=${encodeURIComponent(roomNo)}`)).code
  return { owner, guest, stranger, roomNo, join }
}

test('a room starts with the guest who is both admitted and connected, and is then full', async () => {
  const { owner, guest, stranger, roomNo, join } = await invited()
  for (const player of [owner, stranger, guest]) player.say(3012, { roomNo })
  await stranger.get(`/pk/cleanRoom?roomNo=${encodeURIComponent(roomNo)}`)
  expect([await join(owner), owner.commands()]).toEqual([500, []])
  expect(await join(guest)).toBe(0)
  guest.say(3012, { roomNo })
  expect([owner.commands(), guest.commands(), stranger.commands()]).toEqual([[3013, 3003], [3013, 3003], [3015]])
  expect([guest.match().opponent, await join(stranger)]).toMatchObject([{ id: owner.parent.id, model: 2 }, 500])
})

test('a classmate who is sent home by a broken connection keeps the stake', async () => {
  const { owner, guest, roomNo, join } = await invited()
  await join(guest)
  for (const player of [owner, guest]) player.say(3012, { roomNo })
  expect(guest.parent.coins).toBe(COINS - 2)
  guest.hangUp(1006)
  guest.reconnect()
  guest.say(3015, { roomNo, deduct: 1 })
  expect([owner.parent.coins, guest.parent.coins]).toEqual([COINS, COINS])
})

test("a room closes with its owner's leaving, opens with a new invitation, and runs out", async () => {
  const { owner, guest, roomNo, join } = await invited()
  owner.say(3012, { roomNo })
  owner.say(3015, { roomNo, deduct: 1 })
  expect([await join(guest), owner.parent.coins]).toEqual([500, COINS])
  owner.say(3012, { roomNo })
  expect(await join(guest)).toBe(0)
  vi.advanceTimersByTime(100000)
  expect(await join(guest)).toBe(500)
})
