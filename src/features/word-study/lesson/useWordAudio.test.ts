/*
 * Checks which clips are requested, and in what order, when a turn becomes the current one. A
 * helper builds a turn from a partial word, lets the watcher in `useWordAudio` react to it, and
 * joins the addresses that reached the mocked player. The player's answer, 'ended' or 'stopped',
 * decides whether the sequence goes on.
 */
import { expect, test, vi } from 'vitest'
import { effectScope, shallowRef } from 'vue'
import type { WordPronunciation } from '@/api/wordGroupRecord'
import { pronunciationOf } from '@/shared/study/pronunciation'
import type { Turn } from './useLesson'
import { useWordAudio } from './useWordAudio'

/**
 * `vi.mock` is moved above the imports, so its factory can use `play` only if that is hoisted too.
 */
const { play } = vi.hoisted(() => ({ play: vi.fn() }))
vi.mock('@/shared/study/sounds', () => ({ clips: {}, useSounds: () => ({ playing: '', play, stop: vi.fn() }) }))

/** Returns the clips that are played when a step begins. The clip `cutOff` is interrupted. */
async function playedClips(word: object, { step = 1, quiet = false, cutOff = '' } = {}) {
  play.mockReset().mockImplementation(async (address: string) => (address === cutOff ? 'stopped' : 'ended'))
  // The turn starts empty because the watcher reacts to a change and doesn't run for the first
  // value.
  const turn = shallowRef<Turn>()
  const pronunciation = pronunciationOf({ wordSplit: 'ba/na/na', ...word } as WordPronunciation, 1)
  // The scope holds the watcher outside a component, so that it can be stopped before the next
  // case.
  const scope = effectScope()
  scope.run(() => useWordAudio(turn))
  turn.value = { attempt: { pronunciation }, step, quiet } as Turn
  // The mocked clips end at once: after this, all of them have been played.
  await new Promise((resolve) => setTimeout(resolve))
  scope.stop()
  return play.mock.calls.map(([address]) => address as string).join(' ')
}

/**
 * Type 1 matches the mode 1 that is passed to `pronunciationOf`. With a model of type 2 only,
 * `playDemoAudio` returns 'ended' without calling `play`, so the chunks still follow.
 */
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
  expect(await playedClips(word, options)).toBe(clips)
})
