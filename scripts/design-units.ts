import type { Plugin } from 'postcss'

const LENGTH = /(-?\d*\.?\d+)rpx\b/g

/** Converts design units in style sheets to viewport units, "75rpx" → "10vw": the window is 750 design units wide. */
export const designUnits: Plugin = {
  postcssPlugin: 'design-units',
  Declaration(declaration) {
    if (!declaration.value.includes('rpx')) return
    declaration.value = declaration.value.replace(LENGTH, (_, length: string) => `${+(Number(length) / 7.5).toFixed(4)}vw`)
  },
}
