import { once } from 'node:events'
import { parseArgs } from 'node:util'
import { backend } from './app'
import { controls } from './controls'
import { claimFolder } from './dataFolder'
import { seedDemoParent } from './demo'
import { serveBuild, serveSources } from './server'
import { openState, startSaving } from './state'

/*
 * Back-end and app in one process at one address. The app comes live from its sources, or as it was
 * built with `--build`. `--fresh` forgets everything; `--test` keeps nothing.
 */
const { values: options } = parseArgs({
  strict: false,
  options: { fresh: { type: 'boolean' }, build: { type: 'boolean' }, test: { type: 'boolean' } },
})
const port = Number(process.env.PORT) || 5173
/** Whoever reaches the server can sign in as anybody, so it is this machine's alone unless `HOST` says otherwise. */
const host = process.env.HOST || '127.0.0.1'

const folder = options.test ? undefined : process.env.DATA || '.data'
if (options.test) backend.route('/test', controls)

const server = options.build ? serveBuild(process.env.DIST ?? 'dist') : await serveSources(!options.test)

function giveUp(reason: string): never {
  console.error(reason)
  process.exit(1)
}

if (folder && !(await claimFolder(folder))) {
  giveUp(`Another Lumetta has its data in ${folder}: stop it, or start one beside it with "DATA=${folder}-2 PORT=${port + 1} npm start".`)
}
try {
  await once(server.listen(port, host), 'listening')
  // The data is opened, or forgotten, only once nothing else can keep this server from starting.
  openState(folder, !!options.fresh)
} catch (error) {
  const { code, message } = error as NodeJS.ErrnoException
  const isPortTaken = code === 'EADDRINUSE'
  giveUp(isPortTaken ? `Port ${port} is in use: stop what runs there, or choose another with "PORT=${port + 1} npm start".` : message)
}
seedDemoParent()
startSaving()
console.log(`Lumetta: http://${process.env.HOST || 'localhost'}:${port}/`)
