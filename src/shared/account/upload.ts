import { ref, shallowRef } from 'vue'
import { fieldsOf, fromJson, isRecord } from '@/http/fields'
import { getEnvBaseUrl } from '@/http/hosts'
import { normalizeBizCode, ResultEnum } from '@/http/messages'
import { Lifetime } from '@/phone/lifetime'
import { chooseFile, choosePicture } from '@/phone/pictures'
import { upload, type RequestFailure } from '@/phone/request'
import { hideLoading, showLoading, toast } from '@/phone/screen'

/* Pictures on their way from the phone to the back-end. */

export const UPLOAD_URL = `${getEnvBaseUrl()}/parent/uploadImage`
const MB = 1024 * 1024

/** What a picture is for. */
export enum UploadType {
  Avatar = 0,
  Withdrawal = 1,
  Identity = 2,
  Textbook = 5,
}

/** The back-end's answer: its path stands in one of these fields. */
export interface UploadedFile {
  path?: string
  imagePath?: string
  url?: string
  /** The payment provider's copy of the same picture. */
  yeepayUrl?: string
}

const dataOf = (envelope: unknown) => (isRecord(envelope) ? (envelope.data ?? envelope) : envelope)

/** Where the picture lies now. The answer may name two places, joined by "|": ours and the payment provider's. */
export function parseUploadImageDualPath(answer: unknown) {
  const data = dataOf(fromJson(answer))
  const fields = isRecord(data) ? [data.path, data.imagePath, data.url] : []
  const path = fields.map((field) => (typeof field === 'string' ? field.trim() : '')).find(Boolean) ?? ''
  const bar = path.indexOf('|')
  if (bar < 0) return { mainPath: path, yeepayUrl: '' }
  return { mainPath: path.slice(0, bar).trim(), yeepayUrl: path.slice(bar + 1).trim() }
}

/** The data of an answer with its path taken apart; the text itself when it is no JSON. */
function readAnswer(text: string): UploadedFile | string {
  const data = dataOf(fromJson(text))
  if (data === undefined) {
    console.warn('Response is not JSON, using raw data:', text)
    return text
  }
  if (!isRecord(data)) return data as string
  const { mainPath, yeepayUrl } = parseUploadImageDualPath(text)
  return { ...data, ...(mainPath ? { path: mainPath, imagePath: mainPath } : {}), ...(yeepayUrl ? { yeepayUrl } : {}) }
}

interface UploadFile {
  tempFilePath: string
  formData: { type?: UploadType } & Record<string, string | number>
  onSuccess: (answer: string) => void
  onError: (error: unknown) => void
  onComplete?: () => void
}

/** Sends one file. A failure is told to the user; what the answer says is the caller's to judge. */
export async function uploadFile({ tempFilePath, formData, onSuccess, onError, onComplete }: UploadFile) {
  try {
    const { data } = await upload({ url: UPLOAD_URL, filePath: tempFilePath, name: 'file', formData }).catch((failure: RequestFailure) => {
      toast(failure.errMsg?.slice(0, 20) || '上传失败，请稍后重试')
      throw failure
    })
    onSuccess(String(data))
  } catch (error) {
    console.error('上传失败', error)
    onError(error)
  } finally {
    onComplete?.()
  }
}

interface UploadOptions {
  formData?: UploadFile['formData']
  /** Bytes. */
  maxSize?: number
  /** "image" offers pictures, anything else all files. */
  fileType?: 'image' | 'file'
  /** `parseUploadImageDualPath` finds the picture in what this gets; none there means that the back-end refused it. */
  success?: (data: UploadedFile | string) => void
  error?: (error: unknown) => void
}

/** Lets the user pick one file and uploads it. */
export function useUpload(options: UploadOptions = {}) {
  const { formData = {}, maxSize = 5 * MB, fileType = 'image' } = options
  const loading = ref(false)
  const error = shallowRef<unknown>()
  const data = shallowRef<UploadedFile | string>()

  const fail = (reason: unknown) => {
    error.value = reason
    options.error?.(reason)
  }

  async function run() {
    let file
    try {
      file = await (fileType === 'image' ? choosePicture() : chooseFile())
    } catch (reason) {
      return fail(reason)
    }
    if (!file) return fail(new Error('未选择文件'))
    if (file.size > maxSize) return toast(`文件大小不能超过 ${maxSize / MB}MB`)

    loading.value = true
    await uploadFile({
      tempFilePath: file.path,
      formData,
      onSuccess(answer) {
        data.value = readAnswer(answer)
        options.success?.(data.value)
      },
      onError: fail,
      onComplete: () => (loading.value = false),
    })
  }

  return { loading, error, data, run }
}

/**
 * Sends the picture of a content-error report. `callback` gets its local path and, when there is one, the server's.
 * Once `form` has ended, nothing more of the upload is seen.
 */
export async function uploadImageFeedback(filePath: string, callback: (filePath: string, path?: string) => void, form = new Lifetime()) {
  showLoading('上传中...')
  const untie = form.atEnd(hideLoading)
  const reply = await upload({ url: `${getEnvBaseUrl()}/englishWordFeedback/img`, filePath, name: 'img' }).catch(() => undefined)
  if (!form.alive) return
  untie()
  hideLoading()

  const envelope = fromJson(reply?.data)
  const { code, data } = fieldsOf(envelope)
  const accepted = [undefined, ResultEnum.Success0, ResultEnum.Success200].includes(normalizeBizCode(code))
  if (!reply || reply.statusCode < 200 || reply.statusCode >= 300 || !accepted) return toast('上传失败')
  if (!isRecord(data)) return callback(filePath)
  callback(filePath, typeof data.path === 'string' ? data.path : undefined)
  toast('上传成功', { icon: 'success' })
}
