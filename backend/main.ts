import { createServer } from 'node:http'
import { parseArgs } from 'node:util'
import { getRequestListener } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import { backend } from './app'
import { controls } from './controls'
import { seedDemoParent } from './demo'
import { serveSockets } from './sockets'
import { speech } from './speech'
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
const BACKEND = /^\/(oku-api|oss|files|word-pictures|site|test)(\/|$|\?)/

openState(options.test ? undefined : '.data', !!options.fresh)
// The last changes are saved at the exit, which a signal alone would skip.
for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => process.exit())
seedDemoParent()
if (options.test) backend.route('/test', controls)
const answer = getRequestListener(backend.fetch)

if (options.build) {
  backend.use('*', serveStatic({ root: process.env.DIST ?? 'dist' }))
  listen(createServer(answer))
} else {
  const { createServer: createVite } = await import('vite')
  const server = createServer((request, response) => {
    if (BACKEND.test(request.url ?? '')) void answer(request, response)
    else vite.middlewares(request, response)
  })
  // Under test a page does not start anew because a file was saved.
  const vite = await createVite({
    server: { middlewareMode: true, hmr: options.test ? false : { server }, ws: options.test ? false : undefined },
    appType: 'spa',
  })
  listen(server)
}

function listen(server: ReturnType<typeof createServer>) {
  serveSockets(server, [speech], ({ headers }) => !options.build && /^vite-(hmr|ping)$/.test(headers['sec-websocket-protocol'] ?? ''))
  server.listen(port, () => console.log(`Lumetta: http://localhost:${port}/`))
}
