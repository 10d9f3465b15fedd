/*
 * Checks how the answer to an upload is read, and which callbacks and toasts follow when an upload
 * succeeds, is refused or breaks off. Choosing a picture and sending it are mocked: `chooseFileOf`
 * and `answerWith` set what the tested code gets from them. Toasts are read from the shared
 * `screen`, so the last one is cleared before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { choosePicture } from '@/phone/pictures'
import { upload } from '@/phone/request'
import { screen } from '@/phone/screen'
import { parseUploadImageDualPath, uploadImageFeedback, useUpload } from './upload'

vi.mock('@/phone/pictures')
vi.mock('@/phone/request')

const MB = 1024 * 1024
const chooseFileOf = (size: number) => vi.mocked(choosePicture).mockResolvedValue({ path: 'blob:1', name: 'a.png', size })
const answerWith = (data: string, statusCode = 200) => vi.mocked(upload).mockResolvedValue({ statusCode, header: {}, data })

beforeEach(() => {
  vi.resetAllMocks()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  screen.toast = undefined
})

// Only the first bar separates the two addresses, and the spaces around each are removed. An empty
// `path` gives way to `url`, and fields outside `data` are found too.
test.each([
  [{ data: { path: ' a.png | https://pay/a.png|b ' } }, 'a.png', 'https://pay/a.png|b'],
  [{ data: { path: '', url: 'a.png' } }, 'a.png', ''],
  [{ imagePath: 'a.png' }, 'a.png', ''],
  ['no JSON', '', ''],
])('the answer %o contains the path "%s" and the copy "%s"', (answer, mainPath, yeepayUrl) => {
  expect(parseUploadImageDualPath(answer)).toEqual({ mainPath, yeepayUrl })
})

test('a picture of 5 MB is uploaded, a larger one refused', async () => {
  const success = vi.fn()
  const { run, loading } = useUpload({ formData: { type: 0 }, success })
  answerWith('{"code":0,"data":{"path":"a.png|b.png"}}')
  chooseFileOf(5 * MB)
  await run()
  expect(success).toHaveBeenCalledWith({ path: 'a.png', imagePath: 'a.png', yeepayUrl: 'b.png' })
  expect(loading.value).toBe(false)

  // One byte over the limit. `upload` still has just the one call from the first run, so the file
  // was refused before sending.
  chooseFileOf(5 * MB + 1)
  await run()
  expect(upload).toHaveBeenCalledOnce()
  expect(screen.toast?.text).toBe('文件大小不能超过 5MB')
})

test('`error` is called if the user chooses no picture, and if the connection is lost', async () => {
  const error = vi.fn()
  const { run } = useUpload({ error })
  vi.mocked(choosePicture).mockResolvedValue(undefined)
  await run()
  expect(error).toHaveBeenCalledTimes(1)
  chooseFileOf(1)
  vi.mocked(upload).mockRejectedValue({ errMsg: 'request:fail the network is down' })
  await run()
  expect(error).toHaveBeenCalledTimes(2)
  // The toast shows only the first 20 characters of the failure message.
  expect(screen.toast?.text).toBe('request:fail the net')
})

// An undefined call means that `callback` must not run. The third answer is refused for its code
// despite status 200. The last has no code, which counts as accepted, so only its status 502 makes
// it fail.
test.each([
  ['which the server stores', 200, '{"code":0,"data":{"path":"a.png"}}', ['blob:1', 'a.png'], '上传成功'],
  ['for which it returns no path', 200, '{"code":200}', ['blob:1'], undefined],
  ['which it refuses', 200, '{"code":500,"data":{"path":"a.png"}}', undefined, '上传失败'],
  ['while it is down', 502, '{"data":{}}', undefined, '上传失败'],
])('uploads the picture of an error report, %s', async (_, status, answer, call, toast) => {
  const callback = vi.fn()
  answerWith(answer, status)
  await uploadImageFeedback('blob:1', callback)
  expect(callback.mock.calls).toEqual(call ? [call] : [])
  expect(screen.toast?.text).toBe(toast)
  expect(screen.loading).toBeUndefined()
})
