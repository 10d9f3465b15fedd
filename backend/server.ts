import { readFileSync } from 'node:fs'
import { createServer, type IncomingMessage, type Server } from 'node:http'
import { getRequestListener } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import type { Plugin } from 'vite'
import { backend } from './app'
import { battle } from './battle'
import { serveSockets } from './sockets'
import { speech } from './speech'

const SOCKET_SERVICES = [speech, battle]
const BACKEND_PATHS = /^\/(oku-api|oss|files|word-pictures|site|test)(\/|$|\?)/

/** Returns the Content Security Policy that `README.md` recommends: the browser tests prove that the app works with it. */
const readPolicy = () => /Content-Security-Policy "(.+)"/.exec(readFileSync('README.md', 'utf8'))![1]!

/** Returns a server for the back-end and the app that was built into `folder`. */
export function serveBuild(folder: string) {
  const policy = readPolicy()
  backend.use('*', serveStatic({ root: folder, onFound: (_, { header }) => header('Content-Security-Policy', policy) }))
  const server = createServer(getRequestListener(backend.fetch))
  serveSockets(server, SOCKET_SERVICES)
  return server
}

/** Whether the socket is the one with which Vite reloads open pages. */
const isViteSocket = ({ headers }: IncomingMessage) => /^vite-(hmr|ping)$/.test(headers['sec-websocket-protocol'] ?? '')

/** Switches off Vite's endpoint that opens a file in the developer's editor: the page of any other site could call it. */
const noEditor: Plugin = {
  name: 'no-editor',
  configureServer: ({ middlewares }) => void middlewares.use('/__open-in-editor', (_, response) => response.writeHead(404).end()),
}

/** Returns a server for the back-end and the app's sources. With `hot`, open pages are updated when a source file is saved. */
export async function serveSources(hot: boolean) {
  const { createServer: createVite } = await import('vite')
  const answerByBackend = getRequestListener(backend.fetch)
  const server: Server = createServer((request, response) => {
    if (BACKEND_PATHS.test(request.url ?? '')) void answerByBackend(request, response)
    else vite.middlewares(request, response)
  })
  const vite = await createVite({ plugins: [noEditor], server: { middlewareMode: true, ws: { server }, hmr: hot }, appType: 'spa' })
  serveSockets(server, SOCKET_SERVICES, isViteSocket)
  return server
}
