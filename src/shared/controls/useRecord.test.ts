import { expect, test } from 'vitest'
import { effectScope } from 'vue'
import { useRecord } from './useRecord'

/** A record whose answers the test gives, in any order. */
function server() {
  const asked: { answer: (data: string | null) => Promise<void>; fail: () => Promise<void> }[] = []
  const settled = () => new Promise<void>((resolve) => setTimeout(resolve))
  const scope = effectScope()
  const load = () =>
    new Promise<string | null>((resolve, reject) => {
      asked.push({ answer: (data) => (resolve(data), settled()), fail: () => (reject(new Error('offline')), settled()) })
    })
  return { asked, scope, record: scope.run(() => useRecord(load))! }
}

test('a record stays until its successor is there, and stays when none comes', async () => {
  const { record, asked } = server()
  void record.reload()
  expect(record.state).toBe('loading')
  await asked[0]!.answer('old')
  void record.reload()
  expect(record).toMatchObject({ data: 'old', state: 'there' })
  await asked[1]!.fail()
  expect(record).toMatchObject({ data: 'old', state: 'there' })
  void record.reload()
  void record.reload()
  await asked[3]!.answer('new')
  await asked[2]!.answer('late')
  expect(record).toMatchObject({ data: 'new', state: 'there' })
})

test('a first load that fails says so and can be repeated; only the server says that there is none', async () => {
  const { record, asked } = server()
  void record.reload()
  await asked[0]!.fail()
  expect(record.state).toBe('failed')
  void record.reload()
  expect(record.state).toBe('loading')
  await asked[1]!.answer(null)
  expect(record.state).toBe('empty')
})

test('another choice takes the record away at once; a closed page hears of no answer', async () => {
  const { record, asked, scope } = server()
  void record.reload()
  await asked[0]!.answer('mine')
  void record.restart()
  expect(record).toMatchObject({ data: undefined, state: 'loading' })
  scope.stop()
  await asked[1]!.answer('too late')
  expect(record.data).toBeUndefined()
})
