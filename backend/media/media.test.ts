/*
 * Tests the media routes from request to answer, within one process. Paths come from the helpers
 * that name recordings, go through `media.request`, and come back as a status, headers and bytes;
 * sounds are decoded so that their length and loudness can be measured. Other tests call the
 * helpers for phonetic codes, pictures and uploads directly.
 */
import { MPEGDecoder } from 'mpg123-decoder'
import { expect, test } from 'vitest'
import { books, categories, wordById } from '../content'
import { joinedRecordingOf } from './joined'
import { toArpabet } from './arpabet'
import { drawPicture } from './pictures'
import { audioOf, chunkAudioOf, meaningAudioOf, soundAudioOf } from './speech'
import { storeUpload } from './uploads'
import { media } from '.'

const get = (path: string, range?: string) => media.request(`/${path}`, { headers: range ? { range } : {} })
const bytesOf = async (answer: Response) => new Uint8Array(await answer.arrayBuffer())

async function heard(path: string) {
  const answer = await get(path)
  expect(answer.headers.get('content-type')).toBe('audio/mpeg')
  const decoder = new MPEGDecoder()
  // The decoder is a WebAssembly module that must finish loading before `decode`. Its memory is
  // given back by `free`, not by the garbage collector.
  await decoder.ready
  const { channelData, samplesDecoded, sampleRate } = decoder.decode(await bytesOf(answer))
  decoder.free()
  return { seconds: samplesDecoded / sampleRate, loudest: Math.max(...channelData[0]!.map(Math.abs)) }
}

test.each([
  ['a word', `files/${audioOf('elephant')}`, 0.4, 1.2],
  ['a sentence with special characters', `files/${audioOf("Who's there? 50% of us!", 2)}`, 1, 5],
  ['a meaning in Chinese', `files/${meaningAudioOf('n. 长颈鹿')}`, 0.7, 2],
  ['a chunk of consonants', `files/${soundAudioOf('pl')}`, 0.1, 1],
  ['an effect', 'oss/data/front-end-assets/pomelind/images/tanchuan/rit.mp3', 0.3, 1],
])('%s is heard', { timeout: 60000 }, async (_, path, shortest, longest) => {
  // The two limits are in seconds. A peak above 0.3 of full scale rules out a silent file of the
  // right length.
  const { seconds, loudest } = await heard(path)
  expect(seconds).toBeGreaterThan(shortest)
  expect(seconds).toBeLessThan(longest)
  expect(loudest).toBeGreaterThan(0.3)
})

test('the recording of a chunk says its phonetic symbols', () => {
  const elephant = wordById(1101)!
  // Only paths are compared: chunk 1 of "elephant" must lead to the recording of "ɪ" alone.
  expect([0, 1, 2].map((index) => chunkAudioOf(elephant, index))).toEqual(['ˈel', 'ɪ', 'fənt'].map((symbols) => soundAudioOf(symbols)))
})

test.each([
  ['ˈel', 'eh l'],
  ['tʃeə', 'ch eh ax'],
  ['pl', 'p ax l'],
  ['st', 's t ax'],
  ['ˈfaɪə', 'f ay ax'],
  ['dɒg', 'd ao g'],
  ['kɑː', 'k aa'],
])('%s has the ARPAbet codes %s', (symbols, codes) => expect(toArpabet(symbols).join(' ')).toBe(codes))

test('the vowels of "car", "dog" and "horse" sound different', { timeout: 30_000 }, async () => {
  const clips = await Promise.all(['ɑː', 'ɒ', 'ɔː'].map(async (symbol) => bytesOf(await get(`files/${soundAudioOf(symbol)}`))))
  // `String` joins the bytes of a clip into one text, so the set drops equal clips. A size of 3
  // means that all differ.
  expect(new Set(clips.map(String)).size).toBe(3)
})

test('"read" is said as in "I can read"', { timeout: 30_000 }, async () => {
  const [read, reed, red] = await Promise.all(['read', 'reed', 'red'].map(async (word) => bytesOf(await get(`files/${audioOf(word)}`))))
  expect(read).toEqual(reed)
  expect(read).not.toEqual(red)
})

test('a player can request parts of a sound', async () => {
  const path = `files/${audioOf('cat')}`
  const whole = await bytesOf(await get(path))
  const size = whole.length
  // `end` is exclusive, as in `slice`, while the header names the last byte: "bytes=0-99" gives 0
  // and 100 here, but "bytes 0-99" in the answer.
  const cases: [range: string, status: number, first: number, end: number][] = [
    ['bytes=0-99', 206, 0, 100],
    ['bytes=100-', 206, 100, size],
    ['bytes=-50', 206, size - 50, size],
    [`bytes=10-${size + 5}`, 206, 10, size],
    [`bytes=${size}-`, 416, 0, 0],
  ]
  for (const [range, status, first, end] of cases) {
    const part = await get(path, range)
    expect(part.status, range).toBe(status)
    // A range that starts at `size` is past the last byte. Its 416 comes with an empty body, as
    // `slice(0, 0)` is.
    expect(await bytesOf(part), range).toEqual(whole.slice(first, end))
    if (status === 206) expect(part.headers.get('content-range')).toBe(`bytes ${first}-${end - 1}/${size}`)
  }
})

test.each([
  'files/memory/none.mp3',
  'oss/images/none.png',
  'oss/words/none.png',
  'oss/constructor',
  'oss/speech/1/text/cat/..%2f..%2f..%2f..%2fdata/none.mp3',
])('%s is not found', async (path) => {
  // "constructor" exists on every plain object, so a bare table lookup would find something, and
  // the encoded "../" would climb out of a folder once decoded. Both have to end in 404.
  expect((await get(path)).status).toBe(404)
})

test("there are no recordings of long texts that are not the app's own, and none for other web sites", async () => {
  for (const path of [joinedRecordingOf(['7'.repeat(4000)]).path, audioOf('7'.repeat(600))])
    expect((await get(`oss/${path}`)).status).toBe(404)
  for (const [site, status] of Object.entries({ 'cross-site': 403, 'same-origin': 200 }))
    expect((await media.request(`/files/${audioOf('dog')}`, { headers: { 'sec-fetch-site': site } })).status).toBe(status)
})

test('every word, category and textbook has its picture', () => {
  const paths = [
    ...categories.flatMap(({ id, words }) => [`categories/${id}`, ...words.map(({ icon }) => `words/${icon}`)]),
    ...books.map(({ id }) => `covers/${id}`),
  ]
  // Comparing with an empty list makes a failure print the paths that lack a picture.
  expect(paths.filter((path) => !drawPicture(`${path}.png`))).toEqual([])
})

test('an uploaded picture is stored and found again, any other file is refused', async () => {
  const png = new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 1, 2, 3, 4])
  const path = storeUpload(png, 'image/png')!
  const answer = await get(`files/${path}`)
  expect(answer.headers.get('content-type')).toBe('image/png')
  expect(await bytesOf(answer)).toEqual(png)
  // Declared type and content must both fit: text declared as PNG is refused, and so are the
  // accepted bytes when declared as HTML.
  expect(storeUpload(new TextEncoder().encode('<script>alert(1)</script>'), 'image/png')).toBeUndefined()
  expect(storeUpload(png, 'text/html')).toBeUndefined()
})
