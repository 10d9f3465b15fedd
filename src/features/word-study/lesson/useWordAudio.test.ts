import { expect, test, vi } from 'vitest'
import { effectScope, shallowRef } from 'vue'
import type { WordPronunciation } from '@/api/wordGroupRecord'
import { pronunciationOf } from '@/shared/study/pronunciation'
import type { Turn } from './useLesson'
import { useWordAudio } from './useWordAudio'

const { play } = vi.hoisted(() => ({ play: vi.fn() }))
vi.mock('@/shared/study/sounds', () => ({ clips: {}, useSounds: () => ({ playing: '', play, stop: vi.fn() }) }))

/** What is heard when a word begins with a step; `cutOff` names the clip that something else ends. */
async function heard(word: object, { step = 1, quiet = false, cutOff = '' } = {}) {
  play.mockReset().mockImplementation(async (address: string) => (address === cutOff ? 'stopped' : 'ended'))
  const turn = shallowRef<Turn>()
  const said = pronunciationOf({ wordSplit: 'ba/na/na', ...word } as WordPronunciation, 1)
  const scope = effectScope()
  scope.run(() => useWordAudio(turn))
  turn.value = { visit: { said }, step, quiet } as Turn
  // Clips end at once here: one task later all of them have been played.
  await new Promise((resolve) => setTimeout(resolve))
  scope.stop()
  return play.mock.calls.map(([address]) => address as string).join(' ')
}

const model = { wordAudioVoList: [{ type: 1, url: 'word' }] }
const chunks = { wordBritishSplitAudioVOList: [{ audioPath: 'ba' }, { audioPath: '' }, { audioPath: 'na' }] }

test.each([
  ['the word, then the chunks that have a recording', { ...model, ...chunks }, {}, 'word ba na'],
  ['nothing more once a clip is cut off', { ...model, ...chunks }, { cutOff: 'ba' }, 'word ba'],
  ['the word twice when its chunks have none', model, {}, 'word word'],
  ['the chunks alone when the accent has no model', { wordAudioVoList: [{ type: 2, url: 'word' }], ...chunks }, {}, 'ba na'],
  ['nothing of a word without recordings', chunks, {}, ''],
  ['the word once in later steps', { ...model, ...chunks }, { step: 2 }, 'word'],
  ['nothing after the third reading', { ...model, ...chunks }, { step: 2, quiet: true }, ''],
])('%s', async (_, word, options, clips) => {
  expect(await heard(word, options)).toBe(clips)
})
