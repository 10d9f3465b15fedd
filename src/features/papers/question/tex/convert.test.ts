/*
 * Checks how formulas are found, typeset and turned into HTML, from `convertTexString` down to two
 * helpers of the markup step. The first table replaces the typesetter by brackets, so that its
 * rows depend only on the finding of formulas. The tests of roots, special characters and errors
 * run the real typesetter and query the parsed result.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { convertTexString } from './convert'
import { addClassToTag, replaceSvgWithImg } from './markup'
import * as typesetter from './typesetter'

const tex = String.raw

// Without this, the bracket version of `typeset` would stay in place and break the tests that need
// real output.
afterEach(() => vi.restoreAllMocks())

function shown(html: string) {
  const element = document.createElement('div')
  element.innerHTML = convertTexString(html)
  return element
}

// In "1 < $a$ > $b$", everything between the brackets counts as a tag, so `$a$` stays. An unclosed
// "$" is dropped, but a blank formula keeps its delimiters.
test.each([
  [tex`$$a$$ \[b\] \(c\) $d$`, '【a】 【b】 〔c〕 〔d〕'],
  [tex`$\left(a\right)$ $a\leftarrow b$`, tex`【\left(a\right)】 〔a\leftarrow b〕`],
  ['a $b$ c $d', 'a 〔b〕 c d'],
  [tex`$a\$b$ $\text{$}$`, tex`〔a\$b〕 〔\text{$}〕`],
  ['$', '$'],
  ['a $', 'a '],
  ['$ $', '$ $'],
  ['$a&lt;b$ &amp; $$c&gt;d$$', '〔a&lt;b〕 & 【c>d】'],
  ['&#36;a&#36;', '〔a〕'],
  ['1 &lt; $a$ > $b$', '1 &lt; $a$ > 〔b〕'],
  ['<p>$q$&lt;p，$r$</p>$s$', '<p class="h-math-p">〔q〕&lt;p，$r$</p>〔s〕'],
  ['&lt;p&gt;$a$&lt;/p&gt;', '<p class="h-math-p">〔a〕</p>'],
  ['<i title="$">$a$</i>', '<i title="$">〔a〕</i>'],
  [tex`<i>\(a</i><i>b\)</i>$c$`, '<i>〔a</i><i>b〕</i>〔c〕'],
  ['<i>$a</i><i>b$</i>', '<i>a</i><i>b</i>'],
])('the formulas of %s are found', (html, found) => {
  // The bracket shape also shows the display style: `\left` within single "$" gives 【…】.
  vi.spyOn(typesetter, 'typeset').mockImplementation((formula, display) => (display ? `【${formula}】` : `〔${formula}〕`))
  expect(convertTexString(html)).toBe(found)
})

test('a formula on which the typesetter fails stays as its text', () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(typesetter, 'typeset').mockImplementation(() => {
    throw new RangeError('too deep')
  })
  // The text comes back with its delimiters, while the log gets the formula without them.
  expect(convertTexString('a $b$ c')).toBe('a $b$ c')
  expect(logged).toHaveBeenCalledWith(expect.any(RangeError), 'Math content:', 'b')
})

test('circled numbers and the root sign are shown in a formula', () => {
  expect(shown('$①+√2$').textContent).toBe('①+√2')
})

test('a root becomes a picture, and a large fraction within a line gets a class', () => {
  const element = shown(tex`$\dfrac{\sqrt2}{2}$`)
  // `\dfrac` alone doesn't switch to display style, so the formula gets the extra class right
  // after the root class.
  expect(element.firstElementChild?.className).toBe('katex tex-inline-dfrac h-math-span')
  expect(element.querySelector('svg')).toBeNull()
  expect(element.querySelector('img.h-math-svg.h-math-img[width][height]')?.getAttribute('src')).toMatch(/^data:image\/svg\+xml;/)
})

test('a formula adds no link, and one that does not parse is shown as an error', () => {
  expect(shown(tex`$\href{https://example.org}{a}$`).querySelector('a')).toBeNull()
  // A syntax error comes back as HTML instead of being thrown, so the `catch` that restores the
  // text isn't reached.
  expect(shown('$a^^$').querySelector('.katex-error')?.textContent).toBe('a^^')
})

// `<pre>` must not match "p", and a tag that already has the class keeps even its quotes.
test.each([
  ['<P>a</P><pre>', '<p class="x">a</P><pre>'],
  ['<p id="1" />', '<p class="x" id="1" />'],
  [`<p CLASS = 'a'>`, '<p class="a x">'],
  [`<p class='x a'>`, `<p class='x a'>`],
])('%s gets its class', (html, marked) => {
  expect(addClassToTag(html, 'p', 'x')).toBe(marked)
})

test('the picture of an SVG keeps its size, but no scripts', () => {
  // The blank before ">" is what remains after `onload` is removed.
  const file = encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" height='2' style="top:0" ></svg>`).replaceAll("'", '%27')
  expect(replaceSvgWithImg(`a<svg height='2' style="top:0" onload="go()"><!-- c --><script>go()</script></svg>b`)).toBe(
    `a<img class="h-math-img" style="top:0" height="2" src="data:image/svg+xml;charset=utf-8,${file}" alt="math formula" />b`,
  )
})
