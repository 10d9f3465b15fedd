import { readFile } from '@/phone/files'
import { pause } from '@/shared/time/pause'
import type { WebSocketClient } from './ws'

/** Milliseconds between the recording and the empty frame that marks its end. */
const END_FRAME_DELAY = 100

interface SendRecordingOptions {
  /** The time to wait before the recording is sent. */
  delayMs?: number
  onSuccess?: (byteCount: number) => void
  onError?: (error: unknown) => void
}

/** Sends a finished recording as one binary frame, then an empty frame that marks its end. Resolves with the number of bytes. */
export async function sendRecordingToWebSocket(
  client: WebSocketClient | undefined,
  tempFilePath: string,
  { delayMs = 200, onSuccess, onError }: SendRecordingOptions = {},
) {
  try {
    if (!client?.isConnected) throw new Error('WebSocket 未连接')
    if (!tempFilePath) throw new Error('录音文件路径无效')
    await pause(delayMs)
    const bytes = await readRecording(tempFilePath)
    if (!(await client.sendBinary(bytes))) throw new Error('录音发送失败')
    await pause(END_FRAME_DELAY)
    if (!client.isConnected || !(await client.sendBinary(new ArrayBuffer(0)))) throw new Error('发送结束时 WebSocket 已断开')
    onSuccess?.(bytes.byteLength)
    return bytes.byteLength
  } catch (error) {
    onError?.(error)
    throw error
  }
}

async function readRecording(path: string) {
  try {
    const bytes = await (await readFile(path)).arrayBuffer()
    // The service would take an empty frame for the end of the recording.
    if (!bytes.byteLength) throw new Error('无法提取 base64 数据')
    return bytes
  } catch (error) {
    console.error('[sendRecording]', error)
    throw error
  }
}
