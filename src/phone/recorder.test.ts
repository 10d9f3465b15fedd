/*
 * Checks that a microphone which opens after the recording has already failed is still turned off.
 */
import { expect, test, vi } from 'vitest'
import { record } from './recorder'

vi.mock('./mp3', () => {
  throw new Error('offline')
})

test('a recorder whose code does not arrive leaves the microphone off, even one that opens only afterwards', async () => {
  let open = (_: MediaStream) => {}
  const getUserMedia = () => new Promise<MediaStream>((resolve) => (open = resolve))
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
  await expect(record().file).rejects.toThrow()
  const stop = vi.fn()
  // `file` has rejected by now, so only the cleanup that still waits for this promise can stop the
  // track.
  open({ getTracks: () => [{ stop } as unknown as MediaStreamTrack] } as MediaStream)
  await vi.waitFor(() => expect(stop).toHaveBeenCalled())
})
