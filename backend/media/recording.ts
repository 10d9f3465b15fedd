/** Sound before it is encoded: one channel, `rate` samples a second. */
export interface Recording {
  rate: 16000 | 32000
  samples: Float32Array
}
