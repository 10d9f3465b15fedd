/*
 * Checks the timing of films in two ways. The first test calls `toFramesAndSound` with scenes that
 * draw plain words, so each frame shows which scene it belongs to and whether speech is heard. The
 * second requests a finished file through `media` and parses its tracks.
 */
import { BufferSource, Input, MP4 } from 'mediabunny'
import { expect, test } from 'vitest'
import { media } from '..'
import { FRAME_RATE, toFramesAndSound, type Scene } from './film'

test('a scene lasts as long as its speech, which is heard while `speechProgress` is between 0 and 1', () => {
  const scene = (name: string): Scene => ({
    minSeconds: 1,
    draw: ({ speechProgress }) => (speechProgress >= 0 && speechProgress < 1 ? 'speaking' : name),
  })
  const film = { width: 2, height: 2, scenes: [scene('first'), scene('second')] }
  // The first scene has no speech and lasts its `minSeconds`. The second has 32000 samples at
  // 16000 per second, so 2 seconds of speech outlast its minimum of 1.
  const { frames, sound } = toFramesAndSound(film, [undefined, new Float32Array(32000).fill(1)], 16000)
  expect(frames.indexOf('second')).toBe(FRAME_RATE)
  expect(frames.at(-1)).toBe('second')
  const heard = frames.map((_, frame) => sound.samples[Math.floor((frame * 16000) / FRAME_RATE)] === 1)
  expect(heard).toEqual(frames.map((frame) => frame === 'speaking'))
})

test('the pictures and the sound of a video are equally long, and players can request parts of it', { timeout: 120000 }, async () => {
  const path = '/files/videos/sounds/1-spell.mp4'
  const bytes = await (await media.request(path)).arrayBuffer()
  const tracks = await new Input({ source: new BufferSource(bytes), formats: [MP4] }).getTracks()
  expect(await Promise.all(tracks.map((track) => track.getCodec()))).toEqual(['avc', 'aac'])
  // Two scenes of at least 1.5 seconds make 3. With 0 digits, a difference below 0.5 passes.
  for (const track of tracks) expect(await track.computeDuration()).toBeCloseTo(3, 0)

  const part = await media.request(path, { headers: { range: 'bytes=100-199' } })
  expect([part.status, part.headers.get('content-type')]).toEqual([206, 'video/mp4'])
  // The range header includes byte 199, whereas `slice` stops before 200.
  expect(await part.arrayBuffer()).toEqual(bytes.slice(100, 200))
  expect((await media.request('/files/videos/sounds/49-spell.mp4')).status).toBe(404)
})
