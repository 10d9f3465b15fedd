import { spawn, spawnSync } from 'node:child_process'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { createHash } from 'node:crypto'
import { parseEnv } from 'node:util'

/* One command each to start, test and measure Lumetta. It installs what is missing first. */

const [task, ...options] = process.argv.slice(2)
const INSTALLED = 'node_modules/.installed'

function run(command, args, settings = {}) {
  const { status } = spawnSync(command, args, { stdio: 'inherit', ...settings })
  if (status !== 0) {
    console.error(`"${[command, ...args].join(' ')}" failed`)
    process.exit(status || 1)
  }
}

/** Packages are installed anew when their list has changed. */
function installPackages() {
  const list = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex')
  if (existsSync(INSTALLED) && readFileSync(INSTALLED, 'utf8') === list) return
  run('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'])
  writeFileSync(INSTALLED, list)
}

const BROWSERS = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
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
  run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', 'chromium', 'fonts-noto-cjk'], quiet)
}

const withBrowser = () => ({ env: { ...process.env, CHROMIUM: findBrowser() } })

/** The browser tests get the app as `npm start` has it: with its settings, and the page that shows the shared controls. */
const asStarted = { env: { ...process.env, ...parseEnv(readFileSync('.env.development', 'utf8')), VITE_WIDGETS: '1' } }

const tasks = {
  start: () =>
    spawn(process.execPath, ['--import', 'tsx', 'backend/main.ts', ...options], { stdio: 'inherit' }).on('exit', (code) =>
      process.exit(code ?? 0),
    ),
  test() {
    installBrowser()
    for (const step of ['types', 'lint', 'unit']) run('npm', ['run', '--silent', step])
    run('npm', ['run', '--silent', 'build'], asStarted)
    run('npm', ['run', '--silent', 'e2e', '--', ...options], withBrowser())
  },
  bench() {
    installBrowser()
    run('npm', ['run', '--silent', 'build'])
    run(process.execPath, ['--import', 'tsx', 'scripts/bench/main.ts', ...options], withBrowser())
  },
}

installPackages()
tasks[task]()
