/*
 * Checks, against a mocked HTTP module, which array is taken from differently wrapped answers, and
 * how ids are put into request paths.
 */
import { expect, test, vi } from 'vitest'
import { httpGet } from '@/http/http'
import { getEnglishPaperInfo, getPaperInfo, getSchedulePaper } from './papers'

vi.mock('@/http/http')

test.each([
  [[1], [1]],
  [{ rows: [1], list: [2] }, [1]],
  [{ rows: null, list: [2], data: { rows: [3] } }, [2]],
  [{ data: { rows: [3] } }, [3]],
  [{ data: [4] }, []],
  [null, []],
])('the answer %j lists %j', async (answer, list) => {
  vi.mocked(httpGet).mockResolvedValue(answer)
  expect(await getSchedulePaper(7)).toEqual(list)
})

test('an id stays one piece of the path', async () => {
  await getPaperInfo(12, 34)
  expect(httpGet).toHaveBeenLastCalledWith('/parent/schedule/paperInfo/12', { studentId: 34 })
  // Unencoded, the slash and the question mark in this id would add a path segment and start a
  // query.
  await getEnglishPaperInfo('../1?a=', 34)
  expect(httpGet).toHaveBeenLastCalledWith('/parent/schedule/englishPaperInfo/..%2F1%3Fa%3D/34')
})
