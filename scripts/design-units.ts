import type { Plugin } from 'postcss'

const LENGTH = /(-?\d*\.?\d+)rpx\b/g

/** Lengths are written in design units, 750 to the window's width; browsers get viewport units. */
export const designUnits: Plugin = {
  postcssPlugin: 'design-units',
  Declaration(declaration) {
    if (!declaration.value.includes('rpx')) return
    declaration.value = declaration.value.replace(LENGTH, (_, length: string) => `${+(Number(length) / 7.5).toFixed(4)}vw`)
  },
}
