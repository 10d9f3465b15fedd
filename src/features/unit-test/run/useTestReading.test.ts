/*
 * Tests `useTestReading` with a mocked recorder, socket and permission, while the speech service
 * and the user store are real. The scene keeps the handlers that the service passes to
 * `connectSocket`, so a test can open the socket or let it fail at a chosen moment.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { getVerificationJson } from '@/api/sig'
import { record } from '@/phone/recorder'
import { connectSocket } from '@/phone/socket'
import { onShownPage } from '@/phone/testing'
import { requestMicrophonePermission } from '@/shared/speech/permission'
import { useUserStore } from '@/store/user'
import { useTestReading } from './useTestReading'

vi.mock('@/api/sig')
vi.mock('@/phone/recorder')
vi.mock('@/phone/socket')
vi.mock('@/phone/screen')
vi.mock('@/shared/speech/permission')

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

beforeEach(() => {
  vi.useFakeTimers()
  vi.resetAllMocks()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  setActivePinia(createPinia())
  useUserStore().userInfo.id = 7
  vi.mocked(requestMicrophonePermission).mockResolvedValue(true)
  vi.mocked(getVerificationJson).mockResolvedValue({ sig: 's', timestamp: '1' })
})

/** A test with the word "apple". The returned functions simulate events of the socket. */
function scene() {
  const sent: unknown[] = []
  // Set only when the service connects, so each test lets pending promises finish with `pass(0)`
  // before it simulates an event.
  let on!: Required<Parameters<typeof connectSocket>[2]>
  vi.mocked(connectSocket).mockImplementation((_url, _protocols, handlers) => {
    on = handlers as typeof on
    return { send: async (data) => void sent.push(data), close() {} }
  })
  const onRecord = vi.fn()
  const made = onShownPage(() => ({ reading: useTestReading({ item: () => 'apple', text: (word) => word, onRecord, onScore() {} }) }))
  return { ...made, sent, onRecord, socketOpens: () => on.open(), socketFails: () => on.error({ errMsg: 'lost' }) }
}

test('the user id is sent as a text; the recorder starts after 200 ms, and goes on while the page is hidden', async () => {
  const discard = vi.fn()
  // The file never arrives, so the recording stays open until the end of the test.
  vi.mocked(record).mockReturnValue({ started: Promise.resolve(), file: new Promise(() => {}), stop() {}, discard })
  const { page, reading, sent, onRecord, socketOpens } = scene()
  await pass(0)
  socketOpens()
  // The inner quotes show that the id 7 was sent as a text and not as a number.
  expect(JSON.parse(sent[0] as string)).toMatchObject({ app: { userId: '"7"' } })
  void reading.changeReadStatus()
  // `EXTRA_RECORDING_DELAY` makes up 100 of the 200 ms.
  await pass(199)
  expect(onRecord).not.toHaveBeenCalled()
  await pass(1)
  expect(onRecord).toHaveBeenCalled()
  page.onTop.value = false
  page.refresh()
  await pass(3000)
  expect(reading).toMatchObject({ step: 'recording', recordingCountdown: 7 })
  expect(discard).not.toHaveBeenCalled()
})

test('a tap does not connect while the socket retries by itself, but does after its last retry', async () => {
  const { reading, socketFails } = scene()
  await pass(0)
  // The first connection and ten retries make 11. In each round the tap must not add a connection,
  // and the 5 seconds after the failure leave time for the next retry. After the eleventh failure
  // no retry follows, so the tap makes the twelfth.
  for (let attempts = 1; attempts <= 11; attempts++) {
    await reading.changeReadStatus()
    expect(connectSocket).toHaveBeenCalledTimes(attempts)
    socketFails()
    await pass(5000)
  }
  await reading.changeReadStatus()
  expect(connectSocket).toHaveBeenCalledTimes(12)
})
