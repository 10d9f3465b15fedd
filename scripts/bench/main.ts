import { spawn } from 'node:child_process'
import { chromium } from '@playwright/test'
import { measureEveryPage } from './everyPage'
import { measureSchoolwork, measureStudy } from './heavyPages'
import { ADDRESS, PORT, SlowPhone } from './slowPhone'

/*
 * Measures the build as a slow phone would run it: Chromium with the processor slowed 4 times.
 * Each figure is the median of several runs.
 */

const RUNS = 5
/** Rounds through all pages take minutes. */
const ROUNDS = 3
const SLOWEST = 5

const server = spawn(process.execPath, ['--import', 'tsx', 'backend/main.ts', '--build', '--test'], { env: { ...process.env, PORT } })
const browser = await chromium.launch({
  executablePath: process.env.CHROMIUM,
  args: [
    '--no-sandbox',
    '--autoplay-policy=no-user-gesture-required',
    '--use-fake-device-for-media-stream',
    '--use-fake-ui-for-media-stream',
  ],
})

const median = (values: number[]) => values.toSorted((one, other) => one - other)[values.length >> 1]!

async function waitForServer() {
  for (let tries = 0; tries < 100; tries++) {
    if (await fetch(ADDRESS).catch(() => undefined)) return
    await new Promise((resolve) => setTimeout(resolve, 100))
  }
  throw new Error('the server did not start')
}

/** Measures again and again, each time on a new phone. */
async function repeat<Figures>(times: number, measure: (phone: SlowPhone) => Promise<Figures>) {
  const runs: Figures[] = []
  while (runs.length < times) {
    const phone = await SlowPhone.in(browser)
    runs.push(await measure(phone))
    await phone.close()
  }
  return { runs, of: (figure: keyof Figures) => median(runs.map((run) => Number(run[figure]))) }
}

function print(name: string, value: number, unit: string, goal?: number) {
  console.log(`${name.padEnd(46)} ${value.toFixed(1).padStart(7)} ${unit}${goal ? `  (to reach: ${goal})` : ''}`)
}

try {
  await waitForServer()
  const study = await repeat(RUNS, measureStudy)
  print('JavaScript of the first load, gzip', study.of('bytes') / 1000, 'kB', 90)
  print('Home tab usable', study.of('usable'), 'ms', 600)
  print('Tap on a tile to its page', study.of('opened'), 'ms', 100)
  print('Level map of 1,000 levels in view', study.of('level'), 'ms', 300)
  print('Longest frame while it scrolls', study.of('frame'), 'ms', 50)

  const schoolwork = await repeat(RUNS, measureSchoolwork)
  print('Paper of 200 formulas in view', schoolwork.of('paper'), 'ms', 1000)
  print('Learning report after its data', schoolwork.of('report'), 'ms', 1000)
  print('Longest frame through its charts', schoolwork.of('chartFrame'), 'ms', 250)

  const { runs: rounds, of } = await repeat(ROUNDS, measureEveryPage)
  const pages = [...rounds[0]!.openings.keys()].map((route) => ({
    route,
    time: median(rounds.map(({ openings }) => openings.get(route)!)),
  }))
  print(`Opening a page, median of ${pages.length}`, median(pages.map(({ time }) => time)), 'ms', 100)
  for (const { route, time } of pages.toSorted((one, other) => other.time - one.time).slice(0, SLOWEST))
    print(`  ${route}`, time, 'ms', 250)
  print('Memory of the scripts after all pages', of('heap') / 1e6, 'MB', 30)
  const leftovers = new Set(rounds.flatMap(({ leftovers }) => leftovers))
  console.log(`Sockets, players and timers left alive: ${[...leftovers].join(', ') || 'none'}`)
} finally {
  await browser.close()
  server.kill()
}
