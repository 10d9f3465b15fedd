/*
 * Checks how `PosterPen` shrinks or cuts a text that exceeds `maxWidth`, on a fake context that
 * measures by the font size last set.
 */
import { expect, test, vi } from 'vitest'
import { PosterPen } from './posterPen'

/** In the test's font, every letter and every emoji is as wide as it is high. */
const widthOf = (text: string) => [...new Intl.Segmenter().segment(text)].length

// Six letters at size 20 are 120 wide, so they shrink by 100 / 120. Eight would need 0.625, below
// the limit of 0.75: at size 15, five letters and "…" take 90, six would take 105.
test.each([
  ['小明', 20, '小明'],
  ['一二三四五六', 100 / 6, '一二三四五六'],
  ['一二三四五六七八', 15, '一二三四五…'],
  ['👨‍👩‍👧👨‍👩‍👧👨‍👩‍👧👨‍👩‍👧👨‍👩‍👧👨‍👩‍👧👨‍👩‍👧', 15, '👨‍👩‍👧👨‍👩‍👧👨‍👩‍👧👨‍👩‍👧👨‍👩‍👧…'],
  ['', 20, ''],
])('"%s" fits into the given width at size %f', async (text, size, shownText) => {
  const context = {
    font: '',
    clearRect() {},
    fillText: vi.fn(),
    measureText: (measured: string) => ({ width: widthOf(measured) * parseFloat(context.font.split(' ')[1]!) }),
  }
  const pen = new PosterPen(context as unknown as CanvasRenderingContext2D, async () => undefined, 607, 680, 1)
  pen.text(text, 0, 0, { size: 20, color: '#000', maxWidth: 100 })
  await pen.commit()
  expect(context.fillText).toHaveBeenCalledExactlyOnceWith(shownText, 0, 0)
  expect(parseFloat(context.font.split(' ')[1]!)).toBeCloseTo(size)
})
