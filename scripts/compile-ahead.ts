import type { Plugin } from 'vite'

/** Chromium compiles a file that begins so while it loads, off the main thread, and not function by function at their first call. */
const HINT = '//# allFunctionsCalledOnLoad\n'

export const compileAhead: Plugin = {
  name: 'compile-ahead',
  apply: 'build',
  generateBundle: {
    // After Vite has put its own first lines there.
    order: 'post',
    handler(_, files) {
      for (const file of Object.values(files)) if (file.type === 'chunk') file.code = HINT + file.code
    },
  },
}
