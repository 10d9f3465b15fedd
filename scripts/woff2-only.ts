import type { Plugin } from 'postcss'

const OLDER_FORMAT = /,\s*url\([^)]*\)\s*format\(["'](woff|truetype)["']\)/g

/** The typesetter names each of its fonts in three formats; every phone that runs the app reads the smallest. */
export const woff2Only: Plugin = {
  postcssPlugin: 'woff2-only',
  // Before the bundler collects the files that a style sheet names.
  Once(root) {
    root.walkDecls('src', (source) => {
      source.value = source.value.replace(OLDER_FORMAT, '')
    })
  },
}
