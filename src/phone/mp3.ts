import { createEncoder } from 'wasm-media-encoders'
import encoderUrl from 'wasm-media-encoders/wasm/mp3?url'

/** The mp3 encoder, fetched when the first recording starts. */
export const createMp3Encoder = () => createEncoder('audio/mpeg', encoderUrl)
