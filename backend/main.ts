import { parseArgs } from 'node:util'
import { backend } from './app'
import { controls } from './controls'
import { seedDemoParent } from './demo'
import { serveBuild, serveSources } from './server'
import { openState } from './state'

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

function giveUp(reason: string) {
  console.error(reason)
  process.exit(1)
}

try {
  openState(options.test ? undefined : '.data', !!options.fresh)
} catch (error) {
  giveUp((error as Error).message)
}
// The last changes are saved at the exit, which a signal alone would skip.
for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => process.exit())
seedDemoParent()
if (options.test) backend.route('/test', controls)

const server = options.build ? serveBuild(process.env.DIST ?? 'dist') : await serveSources(!options.test)
server.on('error', ({ code, message }: NodeJS.ErrnoException) =>
  giveUp(
    code === 'EADDRINUSE' ? `Port ${port} is in use: stop what runs there, or choose another with "PORT=${port + 1} npm start".` : message,
  ),
)
server.listen(port, host, () => console.log(`Lumetta: http://${process.env.HOST || 'localhost'}:${port}/`))
