/** Sound before it is encoded: one channel, `rate` samples a second. */
export interface Recording {
  rate: 16000 | 22050 | 32000
  samples: Float32Array
}

const SILENT = 0.01

/** Cuts the silence around what was said, so that a tap answers at once, and brings it to one loudness. */
export function trimmed(samples: Float32Array) {
  const first = samples.findIndex((sample) => Math.abs(sample) > SILENT)
  const last = samples.findLastIndex((sample) => Math.abs(sample) > SILENT)
  if (first < 0) return samples
  const heard = samples.slice(Math.max(first - 400, 0), last + 1600)
  const loudest = heard.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0)
  return heard.map((sample) => (sample * 0.85) / loudest)
}
