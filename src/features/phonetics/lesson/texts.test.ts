/*
 * Checks how lesson texts are taken apart: letter groups, marked letters and memory aids.
 */
import { expect, test } from 'vitest'
import { extractRelationWords, highlightWord, memoryOf } from './texts'

// A line break before the "|" prevents a match, and a group that is empty after trimming is
// dropped.
test.each<[unknown, string[]]>([
  ['<p>ee | see</p><p><b> ea</b>| sea | tea</p>', ['ee', 'ea']],
  ['<p>none\n| here</p><p> | nor here</p>', []],
  [null, []],
])('%j has the letter groups %j', (html, groups) => expect(extractRelationWords(html)).toEqual(groups))

// The order of the patterns decides: "e" comes first, so "ea" is never marked in "beater". Case
// counts, and "." is a plain character.
test.each([
  ['sea', ['ee', 'ea'], 's[ea]'],
  ['beater', ['e', 'ea'], 'b[e]at[e]r'],
  ['Eat.', ['ea', '.'], 'Eat[.]'],
  ['sea', [], 'sea'],
])('%s with %j is %s', (name, patterns, shown) => {
  const runs = highlightWord(name, patterns).map(({ text, marked }) => (marked ? `[${text}]` : text))
  expect(runs.join('')).toBe(shown)
})

test.each([
  ['微笑：/iː/：更多', '微笑： ', '/iː/'],
  ['微笑', '微笑： ', ''],
])('the memory aid "%s"', (paraphrase, scene, sound) => expect(memoryOf(paraphrase)).toEqual({ scene, sound }))
