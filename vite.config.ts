import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { compileAhead } from './scripts/compile-ahead.ts'
import { designUnits } from './scripts/design-units.ts'
import { pageLinks } from './scripts/page-links.ts'
import { woff2Only } from './scripts/woff2-only.ts'

/** Few files to ask for, none of which grows with the number of pages: what the home tab needs, and the rooms that many pages use whole. */
const bundles = [
  { name: 'start', tags: ['$initial' as const] },
  ...['controls', 'poster', 'speech', 'keyboard'].map((name) => ({ name, test: new RegExp(`/src/shared/${name}/`), minShareCount: 2 })),
]

export default defineConfig({
  // Servers on several ports can run side by side.
  cacheDir: `node_modules/.vite/${process.env.PORT ?? 'app'}`,
  plugins: [vue(), compileAhead, pageLinks],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  css: { postcss: { plugins: [designUnits, woff2Only] } },
  // Only the app's own sources are served: `.data` holds tokens and passwords.
  server: { fs: { allow: ['index.html', 'src', 'node_modules'] }, cors: false, watch: { ignored: ['**/.data*/**'] } },
  build: {
    // The oldest browsers that README.md names.
    target: ['chrome94', 'safari15.4'],
    modulePreload: { polyfill: false },
    rolldownOptions: { output: { codeSplitting: { groups: bundles } } },
  },
  test: {
    testTimeout: 20000,
    projects: [
      { extends: true, test: { name: 'backend', include: ['backend/**/*.test.ts'] } },
      // These workers load jsdom once, not anew for every file.
      { extends: true, test: { name: 'app', include: ['src/**/*.test.ts'], environment: 'jsdom', pool: 'vmThreads' } },
    ],
  },
})
