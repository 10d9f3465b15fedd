// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { getEnvBaseUrl } from '@/http/hosts'
import * as phone from '@/phone/request'
import { UPLOAD_URL, uploadImageFeedback } from '@/shared/account/upload'
import { backend } from './app'

// With the phone modules mocked, the API functions run in the test without sending anything.
vi.mock('@/phone/request')
vi.mock('@/phone/wechat')

/**
 * Loaded eagerly, so the modules themselves are at hand, not functions that import them. A new
 * file in `src/api` is covered without a change here.
 */
const modules = import.meta.glob<object>(['../src/api/*.ts', '../src/store/account.ts', '!**/*.test.ts'], { eager: true })

/** Some functions check their argument before they send a request. Each function accepts at least one of these. */
const ARGUMENTS = [1, { bookId: 1, albumId: 1, pageNum: 1, pageSize: 1 }]

/** Calls every API function of the app, and returns the requests that they send, as "METHOD /path". */
async function requestsOfTheApp() {
  const requests = new Set<string>()
  const record = async (method: string, url: string) => {
    // Drops the base URL and the query, so that '/parent/getUserInfo?a=1' is noted as 'GET
    // /oku-api/parent/getUserInfo'.
    requests.add(`${method} /oku-api${url.replace(getEnvBaseUrl(), '').split('?')[0]}`)
    // A successful reply lets functions that send several requests go on to the next one.
    return { statusCode: 200, header: {}, data: { code: 0, data: [] } }
  }
  vi.mocked(phone.request).mockImplementation(({ method = 'GET', url }) => record(method, url))
  vi.mocked(phone.upload).mockImplementation(({ url }) => record('POST', url))

  const functions = Object.values(modules)
    .flatMap(Object.values)
    .filter((value) => typeof value === 'function')
  // Many calls get an unsuitable argument. The async wrapper turns a thrown error into a
  // rejection, and `allSettled` ignores it.
  await Promise.allSettled(functions.flatMap((call) => ARGUMENTS.map(async (argument) => call(argument, argument))))
  await record('POST', UPLOAD_URL)
  await uploadImageFeedback('picture.png', () => {})
  return [...requests]
}

/**
 * Awaited at the top level, as the tests below compare the finished list.
 */
const requests = await requestsOfTheApp()
/**
 * Hono lists middleware added with `use` under the method 'ALL'; it is not an endpoint.
 */
const endpoints = backend.routes
  .filter(({ method, path }) => method !== 'ALL' && path.startsWith('/oku-api'))
  .map(({ method, path }) => `${method} ${path}`)

/**
 * A parameter stands for one path segment: '/paid/:id' matches '/paid/7' but not '/paid/7/8'.
 */
const matches = (endpoint: string, request: string) => new RegExp(`^${endpoint.replace(/:\w+/g, '[^/]+')}$`).test(request)

test('there is an endpoint for every request of the app', () => {
  expect(requests.filter((request) => !endpoints.some((endpoint) => matches(endpoint, request)))).toEqual([])
})

test('the only endpoints that the app does not call are those for WeChat and the cashier page', () => {
  expect(endpoints.filter((endpoint) => !requests.some((request) => matches(endpoint, request)))).toEqual([
    'POST /oku-api/parent/yeePay/paid/:id',
    'GET /oku-api/parent/yeePay/cashier/:id',
    'POST /oku-api/parent/yeePay/cashier/:id',
  ])
})

test('no endpoint is declared twice', () => {
  expect(endpoints.filter((endpoint, index) => endpoints.indexOf(endpoint) !== index)).toEqual([])
})
