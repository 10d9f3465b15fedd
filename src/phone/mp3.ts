import { createEncoder } from 'wasm-media-encoders'
import encoderUrl from 'wasm-media-encoders/wasm/mp3?url'

/** Returns an mp3 encoder. Its code is fetched when the first recording starts. */
export async function createMp3Encoder() {
  const code = await (await fetch(encoderUrl)).arrayBuffer()
  // Given the address, the encoder would only accept a file with the type "application/wasm", which some web servers don't know.
  return createEncoder('audio/mpeg', await WebAssembly.compile(code))
}
