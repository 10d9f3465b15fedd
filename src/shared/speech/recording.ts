import { readFile } from '@/phone/files'
import { pause } from '@/shared/time/pause'
import type { WebSocketClient } from './ws'

const BEFORE_END_MARK = 100

interface SendRecordingOptions {
  delayMs?: number
  onSuccess?: (byteCount: number) => void
  onError?: (error: unknown) => void
}

/** Sends a finished recording as one binary frame and an empty one as its end. Resolves with the bytes sent. */
export async function sendRecordingToWebSocket(
  client: WebSocketClient | undefined,
  tempFilePath: string,
  { delayMs = 200, onSuccess, onError }: SendRecordingOptions = {},
) {
  try {
    if (!client?.isConnected) throw new Error('WebSocket 未连接')
    if (!tempFilePath) throw new Error('录音文件路径无效')
    await pause(delayMs)
    const bytes = await bytesOf(tempFilePath)
    if (!(await client.sendBinary(bytes))) throw new Error('录音发送失败')
    await pause(BEFORE_END_MARK)
    if (!client.isConnected || !(await client.sendBinary(new ArrayBuffer(0)))) throw new Error('发送结束时 WebSocket 已断开')
    onSuccess?.(bytes.byteLength)
    return bytes.byteLength
  } catch (error) {
    onError?.(error)
    throw error
  }
}

async function bytesOf(path: string) {
  try {
    const bytes = await (await readFile(path)).arrayBuffer()
    // An empty frame would mark the end of a recording that never came.
    if (!bytes.byteLength) throw new Error('无法提取 base64 数据')
    return bytes
  } catch (error) {
    console.error('[sendRecording]', error)
    throw error
  }
}
