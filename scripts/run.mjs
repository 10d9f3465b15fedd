import { spawn, spawnSync } from 'node:child_process'
import { once } from 'node:events'
import { existsSync, readFileSync } from 'node:fs'
import { parseEnv } from 'node:util'

/* Runs `npm start`, `npm test`, `npm run e2e` and `npm run bench`. Installs missing packages first and, for tests and measurements, a browser. */

const [task, ...options] = process.argv.slice(2)

function run(command, args, settings = {}) {
  const { status } = spawnSync(command, args, { stdio: 'inherit', ...settings })
  if (status !== 0) {
    console.error(`"${[command, ...args].join(' ')}" failed`)
    process.exit(status || 1)
  }
}

/**
 * Runs npm scripts in parallel. The output of each is printed when it has ended, that of failed scripts last. If one has failed, the
 * process exits.
 */
async function runInParallel(scripts) {
  const failures = []
  const runs = Object.entries(scripts).map(async ([script, settings]) => {
    const child = spawn('npm', ['run', '--silent', script], { ...settings, stdio: ['ignore', 'pipe', 'pipe'] })
    const outputParts = []
    for (const stream of [child.stdout, child.stderr]) stream.on('data', (part) => outputParts.push(part))
    const [status] = await once(child, 'close')
    const print = () => process.stdout.write(`\n"npm run ${script}" ${status === 0 ? 'passed' : 'FAILED'}\n${Buffer.concat(outputParts)}`)
    if (status === 0) print()
    else failures.push({ script, print })
  })
  await Promise.all(runs)
  if (!failures.length) return
  for (const { print } of failures) print()
  console.error(`\nFailed: ${failures.map(({ script }) => script).join(', ')}`)
  process.exit(1)
}

const readPackages = (lockfile) => JSON.parse(readFileSync(lockfile, 'utf8')).packages

/** Compares `package-lock.json` with the list of installed packages that npm writes into `node_modules`. */
function arePackagesInstalled() {
  const list = 'node_modules/.package-lock.json'
  if (!existsSync(list)) return false
  const installed = readPackages(list)
  return Object.entries(readPackages('package-lock.json')).every(([path, { version, optional }]) => {
    // npm skips optional packages that don't support this system. The entry with an empty path is the app itself.
    if (!installed[path]) return optional || path === ''
    return installed[path].version === version
  })
}

function installPackages() {
  if (!arePackagesInstalled()) run('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'])
}

/** In order of preference: the headless shell is the fastest. */
const BROWSERS = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
const findCommand = (name) => spawnSync('sh', ['-c', `command -v ${name}`], { encoding: 'utf8' }).stdout.trim()
const findBrowser = () => process.env.CHROMIUM || BROWSERS.map(findCommand).find(Boolean)

function installBrowser() {
  if (findBrowser()) return
  if (process.getuid?.() !== 0 || !findCommand('apt-get')) {
    console.error('The browser tests need Chromium: install it, or name it in the setting CHROMIUM.')
    process.exit(1)
  }
  const quiet = { env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } }
  run('apt-get', ['update', '-qq'], quiet)
  run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', 'chromium-headless-shell', 'fonts-noto-cjk'], quiet)
}

const withBrowser = () => ({ env: { ...process.env, CHROMIUM: findBrowser() } })

function runBrowserTests() {
  installBrowser()
  run('npx', ['playwright', 'test', ...options], withBrowser())
}

/** Builds the app for the browser tests like `npm start`: with the settings for development, and with the page "/widgets". */
const withDevelopmentSettings = { env: { ...process.env, ...parseEnv(readFileSync('.env.development', 'utf8')), VITE_WIDGETS: '1' } }

const tasks = {
  start: () =>
    spawn(process.execPath, ['--import', 'tsx', 'backend/main.ts', ...options], { stdio: 'inherit' }).on('exit', (code) =>
      process.exit(code ?? 0),
    ),
  async test() {
    installBrowser()
    await runInParallel({ types: {}, lint: {}, unit: {}, build: withDevelopmentSettings })
    runBrowserTests()
  },
  e2e: runBrowserTests,
  bench() {
    installBrowser()
    run('npm', ['run', '--silent', 'build'])
    run(process.execPath, ['--import', 'tsx', 'scripts/bench/main.ts', ...options], withBrowser())
  },
}

installPackages()
await tasks[task]()
