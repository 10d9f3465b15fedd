import { expect, test } from 'vitest'
import { decodeHtmlEntities } from './entities'
import { normalizeMathContent } from './normalise'

const tex = String.raw

test.each([
  ['&lt;p&gt;a&nbsp;&times;&#49;&#x41;', true, '<p>a ×1A'],
  ['&lt;&#62;&#x3C;&amp;', false, '&lt;&#62;&#x3C;&'],
  ['&amp;#60;', true, '<'],
  ['&amp;#60;', false, '&#60;'],
  ['&amp;lt; &LT; &constructor; &#X41; &#99999999;', true, '&lt; &LT; &constructor; &#X41; &#99999999;'],
  ['&#128512;', true, '😀'],
])('%s is decoded (brackets too: %s)', (text, decodeLtGt, decoded) => {
  expect(decodeHtmlEntities(text, { decodeLtGt })).toBe(decoded)
})

test.each([
  ['2×3&divide;4', tex`2\times3\div4`],
  ['2×a', tex`2\times a`],
  [tex`\text{长{×}宽}×2`, tex`\text{长{×}宽}\times2`],
  [tex`\text{×\text{×}`, tex`\text{\times\text{×}`],
  [tex`\\frac{1}{2}`, tex`\frac{1}{2}`],
  [tex`\x=\1+\\2+a\_1`, 'x=1+2+a_1'],
  [tex`a\\\\b`, tex`a\\b`],
  [tex`\\begin{cases}x=1\\y=2\\\\z=3\\end{cases}`, tex`\begin{cases}x=1\\y=2\\z=3\end{cases}`],
  [tex`\begin{cases}x+\\frac12\\2y\end{cases}`, tex`\begin{cases}x+\frac12\\2y\end{cases}`],
  [tex`\begin{aligned}b\\c,\\d\\&e^{2}\\f\end{aligned}`, tex`\begin{aligned}b\c,\\d\\&e^{2}\\f\end{aligned}`],
  ['&nbsp;a&amp;lt;b&#X3E;c&nbsp;', 'a<b>c'],
  [tex`\text{①}`, tex`\text{①}`],
  [' \n', ''],
  [
    '①+√2',
    tex`\text{____SPECIAL_CHAR_0____}+\text{____SPECIAL_CHAR_1____}2____SPECIAL_CHARS_INFO____` +
      '[{"char":"①","htmlEntity":"&#9312;"},{"char":"√","htmlEntity":"&radic;"}]____END____',
  ],
])('the formula %s is repaired', (formula, repaired) => {
  expect(normalizeMathContent(formula)).toBe(repaired)
})
