import { ref, shallowRef } from 'vue'
import { fieldsOf, fromJson, isRecord } from '@/http/fields'
import { getEnvBaseUrl } from '@/http/hosts'
import { normalizeBizCode, ResultEnum } from '@/http/messages'
import { Lifetime } from '@/phone/lifetime'
import { chooseFile, choosePicture } from '@/phone/pictures'
import { upload, type RequestFailure } from '@/phone/request'
import { hideLoading, showLoading, toast } from '@/phone/screen'

/* Uploads pictures from the phone to the back-end. */

export const UPLOAD_URL = `${getEnvBaseUrl()}/parent/uploadImage`
const MB = 1024 * 1024

/** What a picture is for. */
export enum UploadType {
  Avatar = 0,
  Withdrawal = 1,
  Identity = 2,
  Textbook = 5,
}

/** The back-end's answer. Any of the first three fields may contain the picture's path. */
export interface UploadedFile {
  path?: string
  imagePath?: string
  url?: string
  /** The payment provider's copy of the same picture. */
  yeepayUrl?: string
}

const dataOf = (envelope: unknown) => (isRecord(envelope) ? (envelope.data ?? envelope) : envelope)

/**
 * Returns the addresses of an uploaded picture: `mainPath` on our host, and `yeepayUrl` for the payment provider's copy. In the answer,
 * they are joined by "|". A missing one is ''.
 */
export function parseUploadImageDualPath(answer: unknown) {
  const data = dataOf(fromJson(answer))
  const fields = isRecord(data) ? [data.path, data.imagePath, data.url] : []
  const path = fields.map((field) => (typeof field === 'string' ? field.trim() : '')).find(Boolean) ?? ''
  const bar = path.indexOf('|')
  if (bar < 0) return { mainPath: path, yeepayUrl: '' }
  return { mainPath: path.slice(0, bar).trim(), yeepayUrl: path.slice(bar + 1).trim() }
}

/**
 * Returns the data of the back-end's answer. If its path consists of two addresses, joined by "|", the second one is moved to `yeepayUrl`.
 * If the answer is not JSON, returns its text.
 */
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

/** Uploads one file. Shows a toast if that fails. `onSuccess` also receives the answer if the back-end has refused the file. */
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
  /** In bytes. */
  maxSize?: number
  /** Which files the user can choose. */
  fileType?: 'image' | 'file'
  /** Also called if the back-end has refused the file: then `parseUploadImageDualPath` finds no path in `data`. */
  success?: (data: UploadedFile | string) => void
  error?: (error: unknown) => void
}

/** `run` lets the user choose a file, and uploads it. */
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
 * Uploads the picture of an error report. `callback` receives its local path and, if the server returns one, its path there. If `form`
 * ends during the upload, `callback` is not called, and no toast is shown.
 */
export async function uploadImageFeedback(filePath: string, callback: (filePath: string, path?: string) => void, form = new Lifetime()) {
  showLoading('上传中...')
  const cancelHiding = form.atEnd(hideLoading)
  const reply = await upload({ url: `${getEnvBaseUrl()}/englishWordFeedback/img`, filePath, name: 'img' }).catch(() => undefined)
  if (!form.alive) return
  cancelHiding()
  hideLoading()

  const envelope = fromJson(reply?.data)
  const { code, data } = fieldsOf(envelope)
  const isAccepted = [undefined, ResultEnum.Success0, ResultEnum.Success200].includes(normalizeBizCode(code))
  if (!reply || reply.statusCode < 200 || reply.statusCode >= 300 || !isAccepted) return toast('上传失败')
  if (!isRecord(data)) return callback(filePath)
  callback(filePath, typeof data.path === 'string' ? data.path : undefined)
  toast('上传成功', { icon: 'success' })
}
