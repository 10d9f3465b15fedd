/*
 * Mounts the component with some HTML and compares what the DOM then contains. The cases cover
 * markup that must survive, markup that must be removed, a "<" that is only text, incorrect HTML,
 * and addresses of pictures. As the result is serialised from the DOM, expected strings must be
 * written the way `innerHTML` writes them.
 */
import { expect, test } from 'vitest'
import { createApp, h, nextTick, ref } from 'vue'
import RichText from './RichText.vue'

/**
 * Also returns the ref, so that a test can change the HTML after mounting; `shown` reads the DOM
 * again at each call.
 */
async function show(initialHtml: string) {
  const html = ref<string | null>(initialHtml)
  const container = document.createElement('div')
  createApp(() => h(RichText, { html: html.value })).mount(container)
  await nextTick()
  return { html, shown: () => container.firstElementChild!.innerHTML }
}

test.each([
  '<p class="h-math-p">ee | <span style="color: red; width:100%">see</span></p>',
  '<table border="1"><tbody><tr><td colspan="2">1</td></tr></tbody></table>',
  '<img src="data:image/svg+xml;base64,PHN2Zy8+"><img src="https://example.com/a.png">',
])('%s is shown unchanged', async (html) => {
  expect((await show(html)).shown()).toBe(html)
})

// In the last case only the declaration with `url(` is dropped, as styles are filtered between
// semicolons.
test.each([
  ['<p onclick="steal()">a</p><script>steal()</script>', '<p>a</p>'],
  ['<img src="javascript:steal()" onerror="steal()">', '<img>'],
  ['<a href="javascript:steal()">a</a><iframe src="https://example.com"></iframe>', '<a>a</a>'],
  ['<p>a</p><style>body { display: none }</style><form><input name="password"></form>', '<p>a</p>'],
  ['<p id="phone-layer" style="color:red;background:url(https://example.com/seen)">a</p>', '<p style="color:red">a</p>'],
])('%s is sanitised', async (html, sanitised) => {
  expect((await show(html)).shown()).toBe(sanitised)
})

test.each(['a<b<0，则', 'q<p，r>s', 'a<b>c', 'if a<b and c>d', 'a<b/c>d', 'AB<CD 且 EF>GH', 'I am <name>.', '3<?<9，a</b'])(
  '%s contains no tag and is shown completely',
  async (text) => {
    const written = text.replaceAll('<', '&lt;').replaceAll('>', '&gt;')
    // The `<i>` must remain an element: its closing tag makes even this single letter count as a
    // tag.
    expect((await show(`<p>${text}</p><i>c</i>`)).shown()).toBe(`<p>${written}</p><i>c</i>`)
  },
)

test.each([
  '<table><tr><td nowrap>a',
  `<p style="font-family:"Arial";"><b title="1<2>">a`,
  '<!--[if mso]><b><![endif]--><div><o:p/><input disabled type="text"><video controls></video>a',
])('the tags of %s are recognised, though they are not correct HTML', async (html) => {
  const container = document.createElement('div')
  container.innerHTML = (await show(html)).shown()
  // Compares only the text, as a tag that was not recognised would appear in it beside the "a".
  expect(container.textContent).toBe('a')
})

// The last address stays the same even if the origin uses "http", because the app's own host is
// checked before the change to "https".
test.each([
  ['http://example.com/a.png', 'https://example.com/a.png'],
  ['HTTP://example.com/a.png', 'https://example.com/a.png'],
  ['//example.com/a.png', 'https://example.com/a.png'],
  [`${location.origin}/a.png`, `${location.origin}/a.png`],
])('the picture %s is loaded from %s', async (address, loadedFrom) => {
  expect((await show(`<img src="${address}">`)).shown()).toBe(`<img src="${loadedFrom}">`)
})

test('nothing is shown when the text is removed', async () => {
  const { html, shown } = await show('<p>a</p>')
  html.value = null
  // Vue updates the DOM asynchronously: without this wait, the old text would still be there.
  await nextTick()
  expect(shown()).toBe('')
})
