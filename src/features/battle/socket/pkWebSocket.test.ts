/*
 * Drives the battle connection through fake sockets and a fake clock. A test opens or drops the
 * latest socket by hand, moves the time on, and then compares the callbacks in `log` and the
 * frames in `sent`. Later tests cover the replacement of a client, the frames and addresses, and
 * what the store keeps.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test } from 'vitest'
import { getStored, store } from '@/phone/storage'
import { usePkStore } from '@/store/pk'
import { createPkWebSocket } from './pkWebSocket'
import { buildPkWsUrl, matchFrame, replacePkWebSocket } from './protocol'
import { advanceTime, FakeSocket, latestSocket, setUpBattleTest } from './testing'

beforeEach(setUpBattleTest)

/**
 * Connects a client that logs its callbacks in order; a number in the log is a retry attempt. The
 * interval of 0 is falsy, so the default of 3000 applies.
 */
function connected() {
  const log: unknown[] = []
  const client = createPkWebSocket({
    url: 'ws://battle',
    reconnectInterval: 0,
    onOpen: () => log.push('open'),
    onReconnectSuccess: () => log.push('back'),
    onMessage: (frame) => log.push(frame),
    onReconnect: (attempt) => log.push(attempt),
    onReconnectFailed: () => log.push('gave up'),
  })
  client.connect()
  return { client, log }
}

test('a broken connection is retried after three seconds, and then sends the queued frames', async () => {
  const { client, log } = connected()
  latestSocket().open()
  latestSocket().drop()
  client.sendMessage({ code: 3006 })
  await advanceTime(2999)
  expect(FakeSocket.all).toHaveLength(1)
  await advanceTime(1)
  latestSocket().open()
  // One heartbeat interval passes, which adds the 999 frame after the queued one.
  await advanceTime(100000)
  expect(log).toEqual(['open', 1, 'back'])
  expect(latestSocket().sent).toEqual(['{"code":3006}', '{"code":"999","command":"999","msg":"保持连接"}'])
})

test('after five failed retries, a frame stays queued until the app returns to the foreground', async () => {
  const { client, log } = connected()
  // The first connection and its five retries make six sockets. The sixth drop finds no attempt
  // left and logs "gave up".
  for (let tries = 0; tries < 6; tries++) {
    latestSocket().drop()
    await advanceTime(3000)
  }
  client.sendMessage({ code: 3006 })
  expect(log).toEqual([1, 2, 3, 4, 5, 'gave up'])
  expect(FakeSocket.all).toHaveLength(6)
  // Coming to the foreground connects a closed client at once, without waiting for a timer.
  client.setAppInBackground(false)
  latestSocket().open()
  expect(latestSocket().codes).toEqual([3006])
})

test('nothing is retried in the background', async () => {
  const { client, log } = connected()
  latestSocket().open()
  client.setAppInBackground(true)
  latestSocket().drop()
  await advanceTime(10000)
  client.setAppInBackground(false)
  latestSocket().open()
  // No retry was scheduled, so the second opening calls `onOpen` and not `onReconnectSuccess`.
  expect(log).toEqual(['open', 'open'])
})

test('a client that is closed while it connects stays closed until the next frame is sent', () => {
  const { client, log } = connected()
  client.sendMessage({ code: 3000 })
  client.close()
  // The socket opens only after `close`, and must then neither report an opening nor send frame
  // 3000.
  latestSocket().open()
  client.setAppInBackground(false)
  expect([log, latestSocket().sent, latestSocket().isClosed]).toEqual([[], [], true])
  client.sendMessage({ code: 3001 })
  expect(FakeSocket.all).toHaveLength(2)
})

test("a learner's new connection is not affected by the previous one, which still had a frame to send", () => {
  const previous = replacePkWebSocket({})
  previous.sendMessage({ code: 3009 })
  previous.closeWhenSent()
  const server = latestSocket()
  // Replacing the client closes the previous one, which was still connecting to send frame 3009.
  // That frame is given up, since the server accepts one connection per learner.
  replacePkWebSocket({}).connect()
  server.open()
  expect([server.sent, server.isClosed, latestSocket().isClosed]).toEqual([[], true, false])
})

test('empty frames are dropped, and a text that is no JSON stays a text', () => {
  const { log } = connected()
  // The texts `null` and `0` are parsed to falsy values and dropped like the empty one.
  for (const data of ['', 'null', '0', 'hello', '{"command":3002}']) latestSocket().onmessage?.({ data })
  expect(log).toEqual(['hello', { command: 3002 }])
})

test('parameter values are encoded in the address', () => {
  expect(buildPkWsUrl(7, '41&id=8')).toMatch(/\/wss-prod-api\/ws\?role=user&systemId=OKU&id=7&bookId=41%26id%3D8$/)
})

// A grade of 0 is replaced, and so is grade 3 without a book. The undefined `bookId` then vanishes
// from the JSON.
test.each([
  [{ bookId: 41, gradeId: 0 }, '{"code":3000,"mode":"2","bookId":41,"toId":0,"toRole":"user","gradeId":1007}'],
  [{ gradeId: 3 }, '{"code":3000,"mode":"2","toId":0,"toRole":"user","gradeId":1007}'],
])('the book %j has the default grade', (book, frame) => {
  store('booklist', book)
  expect(JSON.stringify(matchFrame('2'))).toBe(frame)
})

test('the store keeps its match after a restart of the app, but not the connection', () => {
  store('pk', JSON.stringify({ pkWs: {}, matchData: { roomNo: '5' }, isNavigatingToGame: true }))
  // A fresh Pinia makes the store read its state from storage again, as after a restart.
  setActivePinia(createPinia())
  const pk = usePkStore()
  expect([pk.pkWs, pk.matchData, pk.isNavigatingToGame]).toEqual([null, { roomNo: '5' }, true])
  pk.clearPkStore()
  expect(getStored('pk')).toBe('{"matchData":null,"isNavigatingToGame":false}')
})
