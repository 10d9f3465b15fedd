import type { Plugin } from 'vite'

/**
 * Chromium compiles all functions of a file that begins with this comment in a background thread, while the file loads. Without it,
 * each function is compiled in the main thread when it is first called.
 */
const HINT = '//# allFunctionsCalledOnLoad\n'

export const compileAhead: Plugin = {
  name: 'compile-ahead',
  apply: 'build',
  generateBundle: {
    // After Vite's plug-ins, which may add lines at the beginning of a file.
    order: 'post',
    handler(_, files) {
      for (const file of Object.values(files)) if (file.type === 'chunk') file.code = HINT + file.code
    },
  },
}
