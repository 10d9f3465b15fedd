/*
 * Decodes the mp3 of a joined clip and measures the voice in it against time slots computed from
 * the text alone.
 */
import { MPEGDecoder } from 'mpg123-decoder'
import { expect, test } from 'vitest'
import { voicedSeconds } from '../rules/listening'
import { clipOf } from './clips'
import { joinedRecordingOf } from './joined'

test('each sentence is heard within its time slot, whose first and last half second are silent', { timeout: 30_000 }, async () => {
  // At the usual speed, "W W W W" would take longer than its time slot.
  const { text, timeSlots } = joinedRecordingOf(['The pear is sweet.', 'W W W W.', 'Look, it is 1998!'])
  const decoder = new MPEGDecoder()
  await decoder.ready
  const { channelData, sampleRate } = decoder.decode(await clipOf({ kind: 'joined', content: text }))
  // Slots are in milliseconds: at 16000 samples per second, 2800 becomes index 44800.
  const voice = (from: number, to: number) =>
    voicedSeconds(channelData[0]!.slice((from * sampleRate) / 1000, (to * sampleRate) / 1000), sampleRate)

  for (const { start, end } of timeSlots) {
    expect(voice(start + 500, end - 500)).toBeGreaterThan(0.3)
    // Speech starts 600 ms into a slot, so checking 500 leaves 100 ms for blur from mp3 encoding.
    expect([voice(start, start + 500), voice(end - 500, end)]).toEqual([0, 0])
  }
})
