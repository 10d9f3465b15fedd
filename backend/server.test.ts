/*
 * Tests the back-end from outside, over HTTP and WebSocket connections to one server that starts
 * before the first test, and through `backend.request` where no connection is needed. The tests
 * share that server and the global `state`, so sign-ins made by one test are still there for the
 * next. The last test replaces the state with one read from a file, so a test added after it would
 * start with that file's parents.
 */
import { spawnSync } from 'node:child_process'
import { once } from 'node:events'
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import type { Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { backend } from './app'
import { serveSources } from './server'
import { signIn } from './sessions'
import { newParent, openState, state } from './state'

vi.setConfig({ testTimeout: 60000, hookTimeout: 60000 })

let server: Server
let port = 0

beforeAll(async () => {
  // Port 0 lets the system pick a free port, which is known only once the server is listening.
  server = (await serveSources(false)).listen(0, '127.0.0.1')
  await once(server, 'listening')
  port = (server.address() as AddressInfo).port
})
afterAll(() => void server.close())

const ask = (path: string, request?: RequestInit) => fetch(`http://127.0.0.1:${port}${path}`, request)
const connect = (path: string, origin?: string) => new WebSocket(`ws://127.0.0.1:${port}${path}`, { origin })

function temporaryFolder(prefix: string) {
  const folder = mkdtempSync(prefix)
  // Registers the removal with the running test, so this helper must be called inside a test. The
  // folder is removed even if the test fails.
  onTestFinished(() => rmSync(folder, { recursive: true }))
  return folder
}

test('files of the data folder are not served', async () => {
  // `mkdtempSync` doesn't create missing parent folders, so `.data` has to exist first.
  mkdirSync('.data', { recursive: true })
  const file = join(temporaryFolder('.data/test-'), 'state.json')
  writeFileSync(file, '{"token":"top-secret"}')
  for (const path of [`/${file}`, `/${file}?raw`, `/${file}?import`, `/@fs${resolve(file)}`, `/@fs${resolve('src')}/..%2F${file}`]) {
    expect(await (await ask(path)).text(), path).not.toContain('top-secret')
  }
  // Shows that sources are served at all. Otherwise the checks above would also pass on a server
  // that answers nothing.
  expect((await ask('/src/main.ts')).status).toBe(200)
})

test('the pages of other sites can load pictures, but not sign in or open a socket', async () => {
  const origin = 'https://elsewhere.example'
  const signInFrom = (origin: string) =>
    ask('/oku-api/parent/smsLogin', { method: 'POST', headers: { origin }, body: '{"phone":"13700000009","code":"1234"}' })
  expect((await signInFrom(origin)).status).toBe(403)
  expect(await (await signInFrom(`http://127.0.0.1:${port}`)).json()).toMatchObject({ code: 0 })
  expect((await ask('/files/avatars/1.png', { headers: { origin } })).headers.get('access-control-allow-origin')).toBe('*')
  // `once` rejects when the socket emits `error`, and the message of that error contains the HTTP
  // status of the refused upgrade.
  await expect(once(connect('/ws', origin), 'open')).rejects.toThrow('403')
  // The other site may have pointed its own name at this machine. Then origin and host are equal, but the request is still refused.
  expect((await backend.request(`${origin}/oku-api/sensitiveWord/list`, { headers: { origin } })).status).toBe(403)
})

const hello = '{"app":{"sig":"x","timestamp":"1","userId":"1"}}'

test.each([
  ['a user id that is a number', ['{"app":{"sig":"x","timestamp":"1","userId":1}}']],
  ['a text that is a number', [hello, '{"request":{"refText":1,"coreType":"en.word.score"}}', Buffer.from('mp3'), Buffer.alloc(0)]],
  ['a core type that is a number', [hello, '{"request":{"refText":"cat","coreType":1}}', Buffer.from('mp3'), Buffer.alloc(0)]],
  ['broken JSON', ['{']],
  ['a recording that is too long', [hello, ...Array<Buffer>(4).fill(Buffer.alloc(150_000))]],
])('%s closes only its own socket', async (_, messages) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const [bad, other] = [connect('/ws'), connect('/ws')]
  // Both sockets must be open first: `send` throws while a socket is still connecting.
  await Promise.all([once(bad, 'open'), once(other, 'open')])
  for (const message of messages) bad.send(message)
  // 1008 is `BAD_MESSAGE` in `sockets.ts`. The four recordings of 150,000 bytes come to 600,000,
  // far below the 4 MiB allowed for one message, so `maxPayload` isn't what ends that connection.
  expect((await once(bad, 'close'))[0]).toBe(1008)
  expect(other.readyState).toBe(WebSocket.OPEN)
  other.close()
})

test('an upgrade to an unknown path is refused', () => expect(once(connect('/nothing'), 'open')).rejects.toThrow('404'))

/** Returns a body with fields that many endpoints read, all with the same value. */
const fields = (value: unknown) =>
  Object.fromEntries(['id', 'phone', 'name', 'password', 'pageNum', 'bookId', 'studentId', 'groupId'].map((name) => [name, value]))

test.each([
  ['no body', 'application/json', undefined],
  ['broken JSON', 'application/json', '{"a":'],
  ['null', 'application/json', 'null'],
  ['an empty record', 'application/json', '{}'],
  ['a record of numbers', 'application/json', JSON.stringify(fields(1))],
  ["a record that can't be converted to a text", 'application/json', JSON.stringify(fields({ toString: 1 }))],
  ['a record of very long texts', 'application/json', JSON.stringify(fields('x'.repeat(10_000)))],
  ['a broken form', 'multipart/form-data; boundary=x', '--x\r\nnonsense'],
])('%s causes no server error at any endpoint', async (_, type, body) => {
  // Collects the failing paths instead of stopping at the first, so that one run names them all.
  const broken = []
  for (const { path } of backend.routes.filter(({ method }) => method === 'POST')) {
    // Signs in anew for each request, so an endpoint that ends the session can't affect the next
    // one.
    const headers = { authorization: signIn(newParent('13700000000')).token, 'content-type': type }
    // Even nonsense must get status 200, so an endpoint has to report a refusal in the body of its
    // answer.
    if ((await backend.request(path, { method: 'POST', headers, body })).status !== 200) broken.push(path)
  }
  expect(broken).toEqual([])
})

// Every plain object inherits `constructor`, so a careless lookup by name would find it. The
// second spelling of the editor path checks that upper case doesn't get past the block.
test.each(['/site/constructor', '/oss/constructor', '/__open-in-editor', '/__Open-In-Editor'])('%s is not found', async (path) =>
  expect((await ask(path)).status).toBe(404),
)

test('if the port is in use, the server exits with one line that says so', () => {
  const started = spawnSync(process.execPath, ['--no-warnings', '--import', 'tsx', 'backend/main.ts', '--test', '--build'], {
    env: { ...process.env, PORT: String(port), DIST: 'public' },
    encoding: 'utf8',
  })
  // `.` doesn't match a line break, so the pattern accepts exactly one line. `--no-warnings` keeps
  // Node's own warnings out of `stderr`.
  expect(started).toMatchObject({ status: 1, stderr: expect.stringMatching(/^Port \d+ is in use.*PORT=.*\n$/) })
})

test('a damaged state file is not overwritten; missing fields are added to the state of an older version', () => {
  const folder = temporaryFolder(join(tmpdir(), 'lumetta-'))
  const file = join(folder, 'state.json')
  // In turn: JSON that was cut off, a `nextId` of the wrong type, and a parent without any fields.
  for (const damaged of ['{"parents":[{"id"', '{"parents":[],"nextId":"x"}', '{"parents":[{}],"nextId":2}']) {
    writeFileSync(file, damaged)
    expect(() => openState(folder, false)).toThrow('--fresh')
    expect(readFileSync(file, 'utf8')).toBe(damaged)
  }

  writeFileSync(file, JSON.stringify({ nextId: 2, parents: [{ id: 1, phone: '13700000001', coins: 7, medals: { announced: 2 } }] }))
  openState(folder, false)
  openState(undefined, false)
  // Defaults are also filled in inside nested records: `medals` keeps `announced: 2` from the file
  // and gains an empty `claimed`.
  expect(state.parents).toMatchObject([{ coins: 7, medals: { announced: 2, claimed: [] }, signIns: [], profile: { roleId: 1 } }])
})
