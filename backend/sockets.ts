import type { IncomingMessage, Server } from 'node:http'
import type { Duplex } from 'node:stream'
import { WebSocketServer, type WebSocket } from 'ws'
import { isFromOwnOrigin } from './origin'

/** If it throws, its socket is closed. Other sockets stay open. */
export type MessageHandler = (message: Buffer, isBinary: boolean) => unknown

export interface SocketService {
  path: string
  /** Returns whether to refuse a connection, with status 503. */
  refuses?: (request: IncomingMessage) => boolean
  /** Called for each new socket. Returns the handler of its messages. */
  connect: (socket: WebSocket, request: IncomingMessage) => MessageHandler
}

const MAX_MESSAGE_SIZE = 4 * 1024 * 1024
const BAD_MESSAGE = 1008

const refuse = (connection: Duplex, status: string) => void connection.end(`HTTP/1.1 ${status}\r\n\r\n`, () => connection.destroy())

function serve(service: SocketService, socket: WebSocket, request: IncomingMessage) {
  const fail = (error: unknown) => {
    console.warn(`socket ${service.path} closed: ${String(error)}`)
    socket.close(BAD_MESSAGE)
  }
  socket.on('error', fail)
  try {
    const handleMessage = service.connect(socket, request)
    socket.on('message', (message: Buffer, isBinary) => {
      // Messages can still arrive after the socket was closed.
      if (socket.readyState === socket.OPEN) void (async () => handleMessage(message, isBinary))().catch(fail)
    })
  } catch (error) {
    fail(error)
  }
}

/** Connects sockets with the services, by their path. Leaves those for which `isForOthers` is true to another listener of the server. */
export function serveSockets(server: Server, services: SocketService[], isForOthers = (_: IncomingMessage) => false) {
  const sockets = new WebSocketServer({ noServer: true, maxPayload: MAX_MESSAGE_SIZE })
  server.on('upgrade', (request, connection, head) => {
    connection.on('error', () => connection.destroy())
    const service = services.find(({ path }) => path === request.url?.split('?')[0])
    if (!service) return isForOthers(request) || refuse(connection, '404 Not Found')
    if (!isFromOwnOrigin(request.headers.origin, request.headers.host)) return refuse(connection, '403 Forbidden')
    if (service.refuses?.(request)) return refuse(connection, '503 Service Unavailable')
    sockets.handleUpgrade(request, connection, head, (socket) => serve(service, socket, request))
  })
}
