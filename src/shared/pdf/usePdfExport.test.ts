/*
 * Runs `usePdfExport` on fake downloads, with the phone's file and screen modules mocked, and
 * reads the outcome from `showPdf` and from the calls to `keepFile` and `toast`.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { keepFile, openDocument } from '@/phone/files'
import { hideLoading, toast } from '@/phone/screen'
import { usePdfExport } from './usePdfExport'

vi.mock('@/phone/files')
vi.mock('@/phone/screen')

const reply = (text: string) => vi.fn(async () => new TextEncoder().encode(text).buffer)

beforeEach(() => {
  // The reset also drops return values, so `keepFile` needs its path again before each test: with
  // an empty `pdfFilePath`, `openPdf` returns early and `once` downloads again.
  vi.resetAllMocks()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.mocked(keepFile).mockReturnValue('blob:file')
})

// A brace alone does not make an answer an error: it must parse as JSON and have a `code` other
// than 0 or 200.
test.each([
  ['%PDF-1.3', true],
  ['{ no JSON', true],
  ['{"code":200}', true],
  ['{"code":2004,"msg":"用户未登录"}', false],
])('whether the answer %s is saved as a PDF: %s', async (text, saved) => {
  const pdf = usePdfExport('wordlist', reply(text))
  await pdf.exportPdf()
  expect(pdf.showPdf).toBe(saved)
  expect(vi.mocked(keepFile).mock.calls.map(([file]) => file.size)).toEqual(saved ? [text.length] : [])
  expect(vi.mocked(toast).mock.calls.flat()).toEqual(saved ? [] : ['导出失败'])
  expect(hideLoading).toHaveBeenCalled()
})

test.each([
  [false, 2],
  [true, 1],
])('with `once` %s, two exports need %i downloads', async (once, times) => {
  const download = reply('%PDF')
  const pdf = usePdfExport('article', download, { once })
  await pdf.exportPdf()
  // Closing resets only `showPdf`. The path stays, so with `once` the second export shows the
  // popup without a download.
  pdf.close()
  await pdf.exportPdf()
  expect(download).toHaveBeenCalledTimes(times)
  expect(pdf.showPdf).toBe(true)
})

test('the popup stays open if the file could not be opened', async () => {
  const pdf = usePdfExport('wordlist', reply('%PDF'))
  await pdf.exportPdf()
  vi.mocked(openDocument).mockRejectedValueOnce(new Error('no viewer'))
  await pdf.openPdf()
  expect(toast).toHaveBeenCalledWith('打开失败')
  expect(pdf.showPdf).toBe(true)
  await pdf.openPdf()
  expect(pdf.showPdf).toBe(false)
})
