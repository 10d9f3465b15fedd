import { once } from 'node:events'
import { existsSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { backend } from './app'
import { controls } from './controls'
import { lockFolder } from './dataFolder'
import { addDemoAccounts } from './demo'
import { serveBuild, serveSources } from './server'
import { openState, startSaving } from './state'

/*
 * Starts the back-end and serves the app at the same address.
 *
 *   --build  serves the app that `npm run build` has built, not its sources
 *   --fresh  deletes the saved state first
 *   --test   saves nothing, and adds the endpoints under /test that browser tests use
 */
const { values: options } = parseArgs({
  strict: false,
  options: { fresh: { type: 'boolean' }, build: { type: 'boolean' }, test: { type: 'boolean' } },
})
const port = Number(process.env.PORT) || 5173
/** By default only this machine can connect: anybody who reaches the server can sign in as any parent. */
const host = process.env.HOST || '127.0.0.1'

const folder = options.test ? undefined : process.env.DATA || '.data'
if (options.test) backend.route('/test', controls)

function exitWith(reason: string): never {
  console.error(reason)
  process.exit(1)
}

const dist = process.env.DIST ?? 'dist'
if (options.build && !existsSync(dist))
  exitWith(`${dist} is missing: run "npm run build" first. Browser tests need LIVE=1, or the build that "npm test" leaves.`)
const server = options.build ? serveBuild(dist) : await serveSources(!options.test)

if (folder && !(await lockFolder(folder))) {
  exitWith(`Another Lumetta has its data in ${folder}: stop it, or start one beside it with "DATA=${folder}-2 PORT=${port + 1} npm start".`)
}
try {
  await once(server.listen(port, host), 'listening')
  // Only after the port is known to be free: with --fresh, this deletes the saved state.
  openState(folder, !!options.fresh)
} catch (error) {
  const { code, message } = error as NodeJS.ErrnoException
  const isPortTaken = code === 'EADDRINUSE'
  exitWith(isPortTaken ? `Port ${port} is in use: stop what runs there, or choose another with "PORT=${port + 1} npm start".` : message)
}
addDemoAccounts()
startSaving()
console.log(`Lumetta: http://${process.env.HOST || 'localhost'}:${port}/`)
