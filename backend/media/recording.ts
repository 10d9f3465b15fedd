/** Uncompressed sound with one channel. */
export interface Recording {
  /** Samples per second. */
  rate: 16000 | 22050 | 32000
  /** Between -1 and 1. */
  samples: Float32Array
}

const MAX_SILENT_SAMPLE = 0.01

/** Cuts off the silence at both ends, so that speech starts at once when it is played, and makes all recordings equally loud. */
export function trimAndNormalise(samples: Float32Array) {
  const first = samples.findIndex((sample) => Math.abs(sample) > MAX_SILENT_SAMPLE)
  const last = samples.findLastIndex((sample) => Math.abs(sample) > MAX_SILENT_SAMPLE)
  if (first < 0) return samples
  const trimmed = samples.slice(Math.max(first - 400, 0), last + 1600)
  const loudest = trimmed.reduce((max, sample) => Math.max(max, Math.abs(sample)), 0)
  return trimmed.map((sample) => (sample * 0.85) / loudest)
}
