/*
 * Drives a record through requests that the tests settle by hand, so that answers can overlap,
 * arrive in the wrong order or come after the scope has stopped. Calls of `load` add to `asked` in
 * order, so the first request is `asked[0]`.
 */
import { expect, test } from 'vitest'
import { effectScope } from 'vue'
import { useRecord } from './useRecord'

/** Creates a record whose requests the test answers itself, in any order. */
function server() {
  const asked: { answer: (data: string | null) => Promise<void>; fail: () => Promise<void> }[] = []
  // A timer fires only after the pending promise callbacks, so by then `reload` has stored the
  // answer or handled the failure.
  const settled = () => new Promise<void>((resolve) => setTimeout(resolve))
  const scope = effectScope()
  const load = () =>
    new Promise<string | null>((resolve, reject) => {
      asked.push({ answer: (data) => (resolve(data), settled()), fail: () => (reject(new Error('offline')), settled()) })
    })
  // Without an active scope, `useRecord` would register no `onScopeDispose`, and `scope.stop()`
  // would not affect the record.
  return { asked, scope, record: scope.run(() => useRecord(load))! }
}

test('a reload keeps the old record until the new one has arrived, and also if it fails; an outdated answer is ignored', async () => {
  const { record, asked } = server()
  void record.reload()
  expect(record.state).toBe('loading')
  await asked[0]!.answer('old')
  void record.reload()
  expect(record).toMatchObject({ data: 'old', state: 'loaded' })
  await asked[1]!.fail()
  expect(record).toMatchObject({ data: 'old', state: 'loaded' })
  void record.reload()
  void record.reload()
  // These two requests have the numbers 3 and 4. The answer to 4 is stored; when 3 is answered
  // afterwards, it differs from `latest` and is dropped.
  await asked[3]!.answer('new')
  await asked[2]!.answer('late')
  expect(record).toMatchObject({ data: 'new', state: 'loaded' })
})

test('the first load can fail and be retried; the state is "empty" only if the server has no record', async () => {
  const { record, asked } = server()
  void record.reload()
  await asked[0]!.fail()
  expect(record.state).toBe('failed')
  void record.reload()
  expect(record.state).toBe('loading')
  await asked[1]!.answer(null)
  expect(record.state).toBe('empty')
})

test('a restart removes the record at once; answers after the page has closed are ignored', async () => {
  const { record, asked, scope } = server()
  void record.reload()
  await asked[0]!.answer('mine')
  void record.restart()
  expect(record).toMatchObject({ data: undefined, state: 'loading' })
  // Stopping sets `latest` to NaN, so the pending request no longer matches. Its number is 3, as
  // `clear` has used up 2.
  scope.stop()
  await asked[1]!.answer('too late')
  expect(record.data).toBeUndefined()
})
