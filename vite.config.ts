import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { designUnits } from './scripts/design-units.ts'

export default defineConfig({
  // Servers on several ports can run side by side.
  cacheDir: `node_modules/.vite/${process.env.PORT ?? 'app'}`,
  plugins: [vue()],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  css: { postcss: { plugins: [designUnits] } },
  build: {
    target: 'es2022',
    modulePreload: { polyfill: false },
    rolldownOptions: {
      output: {
        // What pages share comes in few files: a page that opens asks for little.
        codeSplitting: {
          groups: [{ name: 'shared', test: /\/src\//, minShareCount: 2, entriesAware: true, entriesAwareMergeThreshold: 60_000 }],
        },
        chunkFileNames: ({ name }) => `assets/${name.split('~')[0]}-[hash].js`,
      },
    },
  },
  test: { include: ['src/**/*.test.ts', 'backend/**/*.test.ts'], environment: 'jsdom' },
})
