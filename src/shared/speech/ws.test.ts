/*
 * Exercises the client against simulated sockets, with fake timers in place of real delays. A
 * client gets its socket through the mocked `connectSocket`, which records the handlers it was
 * given, so that a test can play the service by calling them. What the client does in reply ends
 * up in `log` and in each connection's `sent`. Both lists are rebuilt before each test, and an
 * entry in `connections` exists only once the client has connected or queued a text.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { connectSocket } from '@/phone/socket'
import { WebSocketClient, type WebSocketClientOptions } from './ws'

vi.mock('@/phone/socket', () => ({ connectSocket: vi.fn(), socketsSupported: () => true }))

/** The simulated sockets, in the order in which they were opened. `on` sends events to the client. */
let connections: { on: Required<Parameters<typeof connectSocket>[2]>; sent: unknown[]; broken: boolean }[]
/** The client's events and the frames that it has sent, in their order. */
let log: string[]

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  connections = []
  log = []
  vi.mocked(connectSocket).mockImplementation((_url, _protocols, on) => {
    const connection = { on: on as Required<typeof on>, sent: [] as unknown[], broken: false }
    connections.push(connection)
    return {
      async send(data) {
        // A broken socket rejects before anything is recorded, so a failed frame appears neither
        // in `sent` nor in `log`.
        if (connection.broken) throw new Error('broken')
        connection.sent.push(data)
        log.push(`sent ${typeof data === 'string' ? data : data.byteLength}`)
      },
      // Reports the close event synchronously, so a client that closes its own socket gets the
      // same event as one closed by the service.
      close: (code = 1000, reason = '') => on.close?.({ code, reason }),
    }
  })
})

/**
 * The heartbeat is off by default, so that `sent` holds only the frames of the test. `options`
 * comes last and can override any of these values.
 */
const clientWith = (options: Partial<WebSocketClientOptions> = {}) =>
  new WebSocketClient({
    url: 'ws://service',
    reconnectInterval: 5000,
    maxReconnectAttempts: 2,
    heartbeatInterval: 0,
    onOpen: () => log.push('open'),
    onError: (error) => log.push(error instanceof Error ? error.message : 'error'),
    onClose: ({ code, wasClean }) => log.push(`close ${code} ${wasClean ? 'clean' : 'unclean'}`),
    onReconnect: (attempt) => log.push(`reconnect ${attempt}`),
    onReconnectFailed: () => log.push('gave up'),
    ...options,
  })

test('texts that were queued before the socket was open are sent in their order, before `onOpen`', async () => {
  const client = clientWith()
  client.send({ a: 1 })
  client.send('second')
  expect(await client.sendBinary(new ArrayBuffer(3))).toBe(false)
  expect(await client.sendNow('now or never')).toBe(false)
  // There is no wait between opening and checking: the queue must be written within the open
  // handler. The two unqueued frames must be missing from the log.
  connections[0]!.on.open()
  expect(log).toEqual(['sent {"a":1}', 'sent second', 'open'])
})

test('texts that could not be sent return to the front of the queue, and are sent only once', async () => {
  const client = clientWith()
  client.send('first')
  client.send('second')
  connections[0]!.broken = true
  connections[0]!.on.open()
  // Lets the rejected sends settle before the socket closes, so that both texts are back in the
  // queue when 'third' is added behind them.
  await vi.advanceTimersByTimeAsync(0)
  connections[0]!.on.close({ code: 1006, reason: '' })
  client.send('third')
  await vi.advanceTimersByTimeAsync(5000)
  connections[1]!.on.open()
  expect(connections[1]!.sent).toEqual(['first', 'second', 'third'])
})

test('the client retries `maxReconnectAttempts` times; `connect` resets the count', async () => {
  const client = clientWith()
  const refuse = async () => {
    // Fails the newest socket, then waits for the reconnect interval, so that the next attempt has
    // been made when this resolves.
    const { on } = connections.at(-1)!
    on.error({ errMsg: 'refused' })
    on.close({ code: 1006, reason: '' })
    await vi.advanceTimersByTimeAsync(5000)
  }
  client.connect()
  // Three failures are the first connection plus the two allowed retries. `onReconnect` and
  // `onReconnectFailed` are called before `onClose`, which is why each close line follows them in
  // the log.
  for (let attempt = 0; attempt < 3; attempt++) await refuse()
  const failure = ['Connect failed: refused', 'close 1006 unclean']
  expect(log).toEqual([
    'Connect failed: refused',
    'reconnect 1',
    failure[1],
    failure[0],
    'reconnect 2',
    failure[1],
    failure[0],
    'gave up',
    failure[1],
  ])
  expect(connections).toHaveLength(3)
  client.connect()
  await refuse()
  expect(log.filter((line) => line === 'reconnect 1')).toHaveLength(2)
})

test.each([
  [
    'if the service closes the socket',
    (client: WebSocketClient) => (void client, connections[0]!.on.close({ code: 1000, reason: '' })),
    'close 1000 clean',
  ],
  ['if the page closes the socket', (client: WebSocketClient) => client.close(), 'close 1000 clean'],
])('%s, the client does not reconnect', async (_, close, event) => {
  const client = clientWith()
  client.connect()
  connections[0]!.on.open()
  close(client)
  // Twelve times the reconnect interval, so a scheduled retry would have opened a second socket.
  // The later `send` shows that the client is still usable: it opens a new socket by itself.
  await vi.advanceTimersByTimeAsync(60000)
  expect(log).toEqual(['open', event])
  expect(connections).toHaveLength(1)
  client.send('again')
  connections[1]!.on.open()
  expect(connections[1]!.sent).toEqual(['again'])
})

test('`close` cancels a scheduled reconnect, and messages of an earlier connection are ignored', async () => {
  const onMessage = vi.fn()
  const client = clientWith({ onMessage })
  client.connect()
  connections[0]!.on.close({ code: 1006, reason: '' })
  client.close()
  await vi.advanceTimersByTimeAsync(10000)
  expect(connections).toHaveLength(1)
  client.connect()
  // The first socket delivers its message after the second was created, and must not reach
  // `onMessage`. JSON texts arrive parsed, others as they are.
  connections[0]!.on.message('{"old":true}')
  connections[1]!.on.message('{"new":true}')
  connections[1]!.on.message('plain')
  expect(onMessage.mock.calls).toEqual([[{ new: true }], ['plain']])
})

test('sends a heartbeat while the socket is open', async () => {
  const client = clientWith({ heartbeatInterval: 10000 })
  client.connect()
  connections[0]!.on.open()
  // 20000 ms at an interval of 10000 give two heartbeats. The same time after the close must add
  // none.
  await vi.advanceTimersByTimeAsync(20000)
  connections[0]!.on.close({ code: 1000, reason: '' })
  await vi.advanceTimersByTimeAsync(20000)
  expect(connections[0]!.sent).toEqual(['{"type":"heartbeat"}', '{"type":"heartbeat"}'])
})
