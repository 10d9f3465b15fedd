import { spawn, spawnSync } from 'node:child_process'
import { once } from 'node:events'
import { existsSync, readFileSync } from 'node:fs'
import { parseEnv } from 'node:util'

/* One command each to start, test and measure Lumetta. It installs what is missing first. */

const [task, ...options] = process.argv.slice(2)

function run(command, args, settings = {}) {
  const { status } = spawnSync(command, args, { stdio: 'inherit', ...settings })
  if (status !== 0) {
    console.error(`"${[command, ...args].join(' ')}" failed`)
    process.exit(status || 1)
  }
}

/** Runs npm scripts side by side. Each is printed in one piece when it has ended; what failed comes last, and ends the run. */
async function runTogether(scripts) {
  const failures = []
  const runs = Object.entries(scripts).map(async ([script, settings]) => {
    const child = spawn('npm', ['run', '--silent', script], { ...settings, stdio: ['ignore', 'pipe', 'pipe'] })
    const said = []
    for (const output of [child.stdout, child.stderr]) output.on('data', (part) => said.push(part))
    const [status] = await once(child, 'close')
    const print = () => process.stdout.write(`\n"npm run ${script}" ${status === 0 ? 'passed' : 'FAILED'}\n${Buffer.concat(said)}`)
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

/** Whether the packages of `package-lock.json` are installed, by the list that npm itself writes into `node_modules`. */
function arePackagesInstalled() {
  const list = 'node_modules/.package-lock.json'
  if (!existsSync(list)) return false
  const installed = readPackages(list)
  return Object.entries(readPackages('package-lock.json')).every(([path, { version, optional }]) => {
    // Optional packages are missing on systems that they are not made for. The entry without a path is the app itself.
    if (!installed[path]) return optional || path === ''
    return installed[path].version === version
  })
}

function installPackages() {
  if (!arePackagesInstalled()) run('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'])
}

/** The shell without windows is the quickest. */
const BROWSERS = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
const find = (name) => spawnSync('sh', ['-c', `command -v ${name}`], { encoding: 'utf8' }).stdout.trim()
const findBrowser = () => process.env.CHROMIUM || BROWSERS.map(find).find(Boolean)

function installBrowser() {
  if (findBrowser()) return
  if (process.getuid?.() !== 0 || !find('apt-get')) {
    console.error('The browser tests need Chromium: install it, or name it in the setting CHROMIUM.')
    process.exit(1)
  }
  const quiet = { env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } }
  run('apt-get', ['update', '-qq'], quiet)
  run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', 'chromium-headless-shell', 'fonts-noto-cjk'], quiet)
}

const withBrowser = () => ({ env: { ...process.env, CHROMIUM: findBrowser() } })

/** The browser tests get the app as `npm start` has it: with its settings, and the page that shows the shared controls. */
const asStarted = { env: { ...process.env, ...parseEnv(readFileSync('.env.development', 'utf8')), VITE_WIDGETS: '1' } }

const tasks = {
  start: () =>
    spawn(process.execPath, ['--import', 'tsx', 'backend/main.ts', ...options], { stdio: 'inherit' }).on('exit', (code) =>
      process.exit(code ?? 0),
    ),
  async test() {
    installBrowser()
    await runTogether({ types: {}, lint: {}, unit: {}, build: asStarted })
    run('npm', ['run', '--silent', 'e2e', '--', ...options], withBrowser())
  },
  bench() {
    installBrowser()
    run('npm', ['run', '--silent', 'build'])
    run(process.execPath, ['--import', 'tsx', 'scripts/bench/main.ts', ...options], withBrowser())
  },
}

installPackages()
await tasks[task]()
