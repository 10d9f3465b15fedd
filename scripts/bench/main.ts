/*
 * Starts the server and one browser, runs each measurement several times in turn, and prints one
 * line per figure. `repeat` gives every run its own phone and hands back the raw results with
 * `medianOf`, which `print` turns into aligned text. The runs follow each other, as parallel ones
 * would compete for the processor and distort the times. The goals are only printed beside the
 * figures: missing one doesn't make the script fail.
 */
import { spawn } from 'node:child_process'
import { chromium } from '@playwright/test'
import { measureEveryPage } from './everyPage'
import { measureSchoolwork, measureStudy } from './heavyPages'
import { measurePapers, measureReturn } from './longLists'
import { ADDRESS, PORT, SlowPhone } from './slowPhone'

/*
 * Measures the build as a slow phone would run it: Chromium with the processor slowed 4 times.
 * Each figure is the median of several runs.
 */

const RUNS = 5
/** Fewer runs, as opening all pages takes minutes. */
const RUNS_OF_ALL_PAGES = 3
/** How many of the slowest pages are printed. */
const SLOWEST_PAGES = 5

/**
 * `PORT` is passed on explicitly, because it may be the default from `slowPhone.ts` that the
 * environment doesn't contain. `ADDRESS` is built from the same value.
 */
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

/**
 * Sorts a copy. Of 5 values it takes index 2, of 3 values index 1; of an even number it takes the
 * upper of the two in the middle.
 */
const median = (values: number[]) => values.toSorted((one, other) => one - other)[values.length >> 1]!

async function waitForServer() {
  for (let tries = 0; tries < 100; tries++) {
    // Any answer counts, even one with an error status, as `fetch` rejects only if no response
    // arrives. With 100 tries and pauses of 100 ms, the server has at least about 10 seconds.
    if (await fetch(ADDRESS).catch(() => undefined)) return
    await new Promise((resolve) => setTimeout(resolve, 100))
  }
  throw new Error('the server did not start')
}

/** Measures several times, each time on a new phone. Returns all results, and a function for the median of one figure. */
async function repeat<Figures>(times: number, measure: (phone: SlowPhone) => Promise<Figures>) {
  const runs: Figures[] = []
  while (runs.length < times) {
    const phone = await SlowPhone.in(browser)
    runs.push(await measure(phone))
    await phone.close()
  }
  // Each figure gets its own median, so two figures may come from different runs. Only figures
  // that convert to a number fit here; others have to be taken from `runs`.
  return { runs, medianOf: (figure: keyof Figures) => median(runs.map((run) => Number(run[figure]))) }
}

function print(name: string, value: number, unit: string, goal?: number) {
  console.log(`${name.padEnd(46)} ${value.toFixed(1).padStart(7)} ${unit}${goal ? `  (to reach: ${goal})` : ''}`)
}

try {
  await waitForServer()
  const study = await repeat(RUNS, measureStudy)
  print('JavaScript of the first load, gzip', study.medianOf('bytes') / 1000, 'kB', 90)
  print('Home tab usable', study.medianOf('usable'), 'ms', 600)
  print('Tap on a tile to its page', study.medianOf('opened'), 'ms', 100)
  print('Level map of 1,000 levels in view', study.medianOf('level'), 'ms', 300)
  print('Longest frame while it scrolls', study.medianOf('frame'), 'ms', 50)

  const schoolwork = await repeat(RUNS, measureSchoolwork)
  print('Paper of 200 formulas in view', schoolwork.medianOf('paper'), 'ms', 1000)
  print('Learning report after its data', schoolwork.medianOf('report'), 'ms', 1000)
  print('Longest frame through its charts', schoolwork.medianOf('chartFrame'), 'ms', 250)

  const papers = await repeat(RUNS, measurePapers)
  print('Longest frame while 390 papers open', papers.medianOf('frame'), 'ms', 100)
  const returned = await repeat(RUNS, measureReturn)
  print('Return to 600 gifts until a new one shows', returned.medianOf('updated'), 'ms', 300)
  print('Longest frame then', returned.medianOf('frame'), 'ms', 150)
  print('Requests for the list then', returned.medianOf('requests'), '', 3)

  const { runs, medianOf } = await repeat(RUNS_OF_ALL_PAGES, measureEveryPage)
  // The routes come from the first run, so the other runs must have opened the same ones. Each
  // page gets the median of its own times first; the line below prints the median of those.
  const pages = [...runs[0]!.openings.keys()].map((route) => ({
    route,
    time: median(runs.map(({ openings }) => openings.get(route)!)),
  }))
  print(`Opening a page, median of ${pages.length}`, median(pages.map(({ time }) => time)), 'ms', 100)
  for (const { route, time } of pages.toSorted((one, other) => other.time - one.time).slice(0, SLOWEST_PAGES))
    print(`  ${route}`, time, 'ms', 250)
  print('Memory of the scripts after all pages', medianOf('heap') / 1e6, 'MB', 30)
  // Combines all runs instead of taking a median, so that something left over in a single run is
  // reported, too.
  const leftovers = new Set(runs.flatMap(({ leftovers }) => leftovers))
  console.log(`Sockets, players and timers left alive: ${[...leftovers].join(', ') || 'none'}`)
} finally {
  // Also reached when a measurement throws. The child process would otherwise go on running and
  // keep this script from ending.
  await browser.close()
  server.kill()
}
