import { MPEGDecoder } from 'mpg123-decoder'
import { expect, test } from 'vitest'
import { voicedSeconds } from '../rules/listening'
import { clipOf } from './clips'
import { joinedRecordingOf } from './joined'

test('each sentence is heard within its stretch, and nothing in the half seconds at its ends', { timeout: 30_000 }, async () => {
  // The letters take longer than their stretch allows at the usual pace.
  const { said, stretches } = joinedRecordingOf(['The pear is sweet.', 'W W W W.', 'Look, it is 1998!'])
  const decoder = new MPEGDecoder()
  await decoder.ready
  const { channelData, sampleRate } = decoder.decode(await clipOf({ kind: 'joined', said }))
  const voice = (from: number, to: number) =>
    voicedSeconds(channelData[0]!.slice((from * sampleRate) / 1000, (to * sampleRate) / 1000), sampleRate)

  for (const { start, end } of stretches) {
    expect(voice(start + 500, end - 500)).toBeGreaterThan(0.3)
    expect([voice(start, start + 500), voice(end - 500, end)]).toEqual([0, 0])
  }
})
