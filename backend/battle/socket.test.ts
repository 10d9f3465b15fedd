/*
 * Runs the battle server on a real HTTP server and connects to it with real WebSocket clients. The
 * tests check who may connect, and that a message which makes the handler throw costs only its
 * sender the connection.
 */
import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { battle } from '.'
import { backend } from '../app'
import { signIn } from '../sessions'
import { serveSockets } from '../sockets'
import { newClient } from '../testing'

const server = createServer()
serveSockets(server, [battle])

beforeAll(async () => void (await once(server.listen(0, '127.0.0.1'), 'listening')))
afterAll(() => void server.close())

/** Signs a learner in, and returns the cookie that their browser then sends to the battle server. */
async function signInLearner() {
  const { parent } = newClient()
  const reply = await backend.request('/oku-api/parent/getUserInfo', { headers: { authorization: signIn(parent).token } })
  return { parent, cookie: reply.headers.get('set-cookie')!.split(';')[0]! }
}

async function connect({ parent, cookie }: Awaited<ReturnType<typeof signInLearner>>) {
  const { port } = server.address() as AddressInfo
  // `once` rejects if the socket emits an error first, so a refused handshake surfaces as a
  // rejection of `connect`.
  const socket = new WebSocket(`ws://127.0.0.1:${port}${battle.path}?id=${parent.id}&bookId=4101`, { headers: { cookie } })
  await once(socket, 'open')
  // Code 1000 ends the player's activity at once; after a broken connection it would linger for 20
  // seconds.
  onTestFinished(() => socket.close(1000))
  return socket
}

test("a learner can't connect as another learner, nor after signing in on another device", async () => {
  const [anna, stranger] = [await signInLearner(), await signInLearner()]
  // Shows that the cookie works before the second sign-in makes it useless.
  await connect(anna)
  for (const cookie of ['', stranger.cookie]) await expect(connect({ ...anna, cookie })).rejects.toThrow('503')
  signIn(anna.parent)
  await expect(connect(anna)).rejects.toThrow('503')
})

test.each(['{', 'null', '{"code":3012,"roomNo":{"toString":1}}', '{"code":3006,"data":{"wordId":1,"score":"many","addScore":{}}}'])(
  'the message %s closes only its own socket',
  async (message) => {
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    const [bad, other] = [await connect(await signInLearner()), await connect(await signInLearner())]
    // `other` must be waiting first: `bad` is then matched with them immediately, and the
    // malformed answer reaches a running battle.
    other.send('{"code":3000}')
    await once(other, 'message')
    bad.send('{"code":3000}')
    bad.send(message)
    expect((await once(bad, 'close'))[0]).toBe(1008)
    other.send('{"code":3012,"roomNo":"none"}')
    // Skips messages from the battle until the reply about the unknown room arrives.
    await new Promise<void>((resolve) => other.on('message', (frame) => String(frame).includes('"command":3015') && resolve()))
  },
)
