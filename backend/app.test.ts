// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { getEnvBaseUrl } from '@/http/hosts'
import * as phone from '@/phone/request'
import { UPLOAD_URL, uploadImageFeedback } from '@/shared/account/upload'
import { backend } from './app'

vi.mock('@/phone/request')
vi.mock('@/phone/wechat')

const modules = import.meta.glob<object>(['../src/api/*.ts', '../src/store/account.ts', '!**/*.test.ts'], { eager: true })

/** Some functions check their argument before they ask: each of them accepts one of these. */
const ARGUMENTS = [1, { bookId: 1, albumId: 1, pageNum: 1, pageSize: 1 }]

/** "METHOD /path" of everything that the app can ask, found by calling every function. */
async function requestsOfTheApp() {
  const asked = new Set<string>()
  const note = async (method: string, url: string) => {
    asked.add(`${method} /oku-api${url.replace(getEnvBaseUrl(), '').split('?')[0]}`)
    return { statusCode: 200, header: {}, data: { code: 0, data: [] } }
  }
  vi.mocked(phone.request).mockImplementation(({ method = 'GET', url }) => note(method, url))
  vi.mocked(phone.upload).mockImplementation(({ url }) => note('POST', url))

  const functions = Object.values(modules)
    .flatMap(Object.values)
    .filter((value) => typeof value === 'function')
  await Promise.allSettled(functions.flatMap((call) => ARGUMENTS.map(async (argument) => call(argument, argument))))
  await note('POST', UPLOAD_URL)
  await uploadImageFeedback('picture.png', () => {})
  return [...asked]
}

const asked = await requestsOfTheApp()
const served = backend.routes
  .filter(({ method, path }) => method !== 'ALL' && path.startsWith('/oku-api'))
  .map(({ method, path }) => `${method} ${path}`)

const answers = (route: string, request: string) => new RegExp(`^${route.replace(/:\w+/g, '[^/]+')}$`).test(request)

test('every request of the app has an answer', () => {
  expect(asked.filter((request) => !served.some((route) => answers(route, request)))).toEqual([])
})

test('nothing else is served, but for the addresses that an order hands to whoever takes the payment', () => {
  expect(served.filter((route) => !asked.some((request) => answers(route, request)))).toEqual([
    'POST /oku-api/parent/yeePay/paid/:id',
    'GET /oku-api/parent/yeePay/cashier/:id',
    'POST /oku-api/parent/yeePay/cashier/:id',
  ])
})

test('no path is served twice', () => {
  expect(served.filter((route, index) => served.indexOf(route) !== index)).toEqual([])
})
