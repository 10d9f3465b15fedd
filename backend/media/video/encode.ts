import { createRequire } from 'node:module'
import { registerAacEncoder } from '@mediabunny/aac-encoder'
import { Resvg } from '@resvg/resvg-js'
import type * as H264 from 'h264-mp4-encoder'
import {
  AudioSample,
  AudioSampleSource,
  BufferSource,
  BufferTarget,
  EncodedPacketSink,
  EncodedVideoPacketSource,
  Input,
  MP4,
  Mp4OutputFormat,
  Output,
} from 'mediabunny'
import { svg } from '../draw'
import type { Recording } from '../recording'
import { saySound, sayText } from '../english'
import { FRAME_RATE, toFramesAndSound, type Film, type Scene } from './film'

/* Import this only in a worker thread: the video encoder installs event handlers for the whole process. */

const require = createRequire(import.meta.url)
const { createH264MP4Encoder } = require('h264-mp4-encoder') as typeof H264
registerAacEncoder()

const font = {
  loadSystemFonts: false,
  fontFiles: ['DejaVuSans', 'DejaVuSans-Bold'].map((name) => require.resolve(`dejavu-fonts-ttf/ttf/${name}.ttf`)),
  defaultFontFamily: 'DejaVu Sans',
}
/** Samples per second. */
const SPEECH_RATE = 16000
/** The colour space that the encoder uses. If the file did not name it, players would guess, and show slightly wrong colours. */
const COLOUR_SPACE = { matrix: 'smpte170m', primaries: 'bt709', transfer: 'iec61966-2-1', fullRange: false } as const

async function recordSpeech({ says }: Scene) {
  if (says) return (await ('text' in says ? sayText(says.text) : saySound(says.symbols))).samples
}

/** Returns the frames as an mp4 file without sound. */
async function encodeFrames({ width, height }: Film, frames: string[]) {
  const encoder = await createH264MP4Encoder()
  try {
    Object.assign(encoder, { width, height, frameRate: FRAME_RATE, groupOfPictures: FRAME_RATE, quantizationParameter: 24, speed: 10 })
    encoder.initialize()
    let pixels = new Uint8Array()
    for (const [index, frame] of frames.entries()) {
      if (frame !== frames[index - 1])
        pixels = new Uint8Array(new Resvg(svg(width, height, frame), { font, background: '#fff' }).render().pixels)
      encoder.addFrameRgba(pixels)
    }
    encoder.finalize()
    return encoder.FS.readFile(encoder.outputFilename)
  } finally {
    encoder.delete()
  }
}

async function addSound(silent: Uint8Array, { rate, samples }: Recording) {
  const track = (await new Input({ source: new BufferSource(silent), formats: [MP4] }).getPrimaryVideoTrack())!
  const decoderConfig = { ...(await track.getDecoderConfig())!, colorSpace: COLOUR_SPACE as VideoColorSpaceInit }
  const output = new Output({ format: new Mp4OutputFormat({ fastStart: 'in-memory' }), target: new BufferTarget() })
  const pictures = new EncodedVideoPacketSource('avc')
  const sound = new AudioSampleSource({ codec: 'aac', bitrate: 48000 })
  output.addVideoTrack(pictures, { frameRate: FRAME_RATE })
  output.addAudioTrack(sound)
  await output.start()
  // The encoder marks every frame as a key frame. `verifyKeyPackets` finds the true ones: from any other, players would show broken
  // pictures after seeking.
  for await (const packet of new EncodedPacketSink(track).packets(undefined, undefined, { verifyKeyPackets: true })) {
    await pictures.add(packet, { decoderConfig })
  }
  const sample = new AudioSample({ data: samples, format: 'f32', numberOfChannels: 1, sampleRate: rate, timestamp: 0 })
  await sound.add(sample)
  sample.close()
  await output.finalize()
  return new Uint8Array(output.target.buffer!)
}

/** Returns a film as mp4 file. */
export async function encodeVideo(film: Film) {
  const { frames, sound } = toFramesAndSound(film, await Promise.all(film.scenes.map(recordSpeech)), SPEECH_RATE)
  return addSound(await encodeFrames(film, frames), sound)
}
