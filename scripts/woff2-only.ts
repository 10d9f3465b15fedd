import type { Plugin } from 'postcss'

const OLDER_FORMAT = /,\s*url\([^)]*\)\s*format\(["'](woff|truetype)["']\)/g

/**
 * Removes the older font formats from style sheets. KaTeX lists each font in three formats, and all browsers that run the app support
 * the smallest, WOFF2.
 */
export const woff2Only: Plugin = {
  postcssPlugin: 'woff2-only',
  // `Once` runs before Vite copies the files that a style sheet refers to.
  Once(root) {
    root.walkDecls('src', (source) => {
      source.value = source.value.replace(OLDER_FORMAT, '')
    })
  },
}
