import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { compileAhead } from './scripts/compile-ahead.ts'
import { designUnits } from './scripts/design-units.ts'

export default defineConfig({
  // Servers on several ports can run side by side.
  cacheDir: `node_modules/.vite/${process.env.PORT ?? 'app'}`,
  plugins: [vue(), compileAhead],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  css: { postcss: { plugins: [designUnits] } },
  build: {
    target: 'es2022',
    modulePreload: { polyfill: false },
    // What several pages share comes in one file: a page that opens asks for little more than its own.
    rolldownOptions: { output: { codeSplitting: { groups: [{ name: 'shared', test: /\/src\/(shared|api)\//, minShareCount: 3 }] } } },
  },
  test: { include: ['src/**/*.test.ts', 'backend/**/*.test.ts'], environment: 'jsdom' },
})
