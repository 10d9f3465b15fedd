import { availableParallelism } from 'node:os'
import { defineConfig } from '@playwright/test'

/* The browser tests start a server for the built app. With `LIVE=1` it serves the sources instead, so that no build is needed. */
const port = process.env.PORT ?? '5199'

export default defineConfig({
  testDir: 'e2e',
  outputDir: `test-results/${port}`,
  fullyParallel: true,
  // "100%" would also count cores that this process may not use, as in a container.
  workers: availableParallelism(),
  retries: 0,
  reporter: [['list']],
  timeout: 60000,
  expect: { timeout: 10000 },
  webServer: {
    command: `node --import tsx backend/main.ts --test ${process.env.LIVE ? '' : '--build'}`,
    env: { PORT: port },
    url: `http://localhost:${port}/`,
    timeout: 60000,
  },
  use: {
    baseURL: `http://localhost:${port}`,
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
    trace: 'off',
    launchOptions: {
      executablePath: process.env.CHROMIUM || '/usr/bin/chromium-headless-shell',
      args: [
        '--no-sandbox',
        '--autoplay-policy=no-user-gesture-required',
        '--use-fake-device-for-media-stream',
        '--use-fake-ui-for-media-stream',
      ],
    },
  },
})
