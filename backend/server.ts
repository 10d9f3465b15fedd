import { createServer, type IncomingMessage, type Server } from 'node:http'
import { getRequestListener } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import type { Plugin } from 'vite'
import { backend } from './app'
import { battle } from './battle'
import { serveSockets } from './sockets'
import { speech } from './speech'

const SOCKETS = [speech, battle]
const BACKEND = /^\/(oku-api|oss|files|word-pictures|site|test)(\/|$|\?)/

/** The back-end with the app as it was built into `folder`. */
export function serveBuild(folder: string) {
  backend.use('*', serveStatic({ root: folder }))
  const server = createServer(getRequestListener(backend.fetch))
  serveSockets(server, SOCKETS)
  return server
}

const isVites = ({ headers }: IncomingMessage) => /^vite-(hmr|ping)$/.test(headers['sec-websocket-protocol'] ?? '')

/** Vite would open a file in the developer's editor for whoever asks, be it another site's page. */
const noEditor: Plugin = {
  name: 'no-editor',
  configureServer: ({ middlewares }) => void middlewares.use('/__open-in-editor', (_, response) => response.writeHead(404).end()),
}

/** The back-end with the app live from its sources; open pages follow the files that are saved if `hot`. */
export async function serveSources(hot: boolean) {
  const { createServer: createVite } = await import('vite')
  const answer = getRequestListener(backend.fetch)
  const server: Server = createServer((request, response) => {
    if (BACKEND.test(request.url ?? '')) void answer(request, response)
    else vite.middlewares(request, response)
  })
  const vite = await createVite({ plugins: [noEditor], server: { middlewareMode: true, ws: { server }, hmr: hot }, appType: 'spa' })
  serveSockets(server, SOCKETS, isVites)
  return server
}
