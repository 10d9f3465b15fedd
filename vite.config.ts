import { availableParallelism } from 'node:os'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { compileAhead } from './scripts/compile-ahead.ts'
import { designUnits } from './scripts/design-units.ts'
import { pageLinks } from './scripts/page-links.ts'
import { woff2Only } from './scripts/woff2-only.ts'

/**
 * Modules that are bundled into one file each, to save requests: those that the home page needs at the start, and folders of
 * `src/shared` of which many pages need most modules.
 */
const bundles = [
  { name: 'start', tags: ['$initial' as const] },
  ...['controls', 'poster', 'speech', 'keyboard'].map((name) => ({ name, test: new RegExp(`/src/shared/${name}/`), minShareCount: 2 })),
]

export default defineConfig({
  // The build can be served from any folder.
  base: './',
  // A cache for each port, so that several servers can run at the same time.
  cacheDir: `node_modules/.vite/${process.env.PORT ?? 'app'}`,
  plugins: [vue(), compileAhead, pageLinks],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  css: { postcss: { plugins: [designUnits, woff2Only] } },
  // Serve only the sources of the app: the folder `.data` contains tokens and passwords.
  server: { fs: { allow: ['index.html', 'src', 'node_modules'] }, cors: false, watch: { ignored: ['**/.data*/**'] } },
  build: {
    // The oldest supported browsers, as in README.md.
    target: ['chrome94', 'safari15.4'],
    modulePreload: { polyfill: false },
    // `public/licenses` has the notices that this list lacks.
    license: { fileName: 'licenses/libraries.md' },
    rolldownOptions: { output: { codeSplitting: { groups: bundles } } },
  },
  test: {
    testTimeout: 20000,
    // With a single worker, the default on small machines, Vitest 4 lets all test files of a `vmThreads` pool share their mocks.
    maxWorkers: availableParallelism() < 4 ? 2 : undefined,
    projects: [
      { extends: true, test: { name: 'backend', include: ['backend/**/*.test.ts'] } },
      // With this pool, a worker loads jsdom once, and not for every test file.
      { extends: true, test: { name: 'app', include: ['src/**/*.test.ts'], environment: 'jsdom', pool: 'vmThreads' } },
    ],
  },
})
