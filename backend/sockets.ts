import type { IncomingMessage, Server } from 'node:http'
import type { Duplex } from 'node:stream'
import { WebSocketServer, type WebSocket } from 'ws'
import { isFromOwnOrigin } from './origin'

/** Hears a socket's messages. One that makes it throw closes that socket and nothing more. */
export type Listener = (message: Buffer, isBinary: boolean) => unknown

export interface SocketService {
  path: string
  /** The service is not to be had by this caller. */
  refuses?: (request: IncomingMessage) => boolean
  connect: (socket: WebSocket, request: IncomingMessage) => Listener
}

const LARGEST_MESSAGE = 4 * 1024 * 1024
const BAD_MESSAGE = 1008

const refuse = (connection: Duplex, status: string) => void connection.end(`HTTP/1.1 ${status}\r\n\r\n`, () => connection.destroy())

function serve(service: SocketService, socket: WebSocket, request: IncomingMessage) {
  const fail = (error: unknown) => {
    console.warn(`socket ${service.path} closed: ${String(error)}`)
    socket.close(BAD_MESSAGE)
  }
  socket.on('error', fail)
  try {
    const listener = service.connect(socket, request)
    socket.on('message', (message: Buffer, isBinary) => {
      // Frames that were on their way when the socket closed are nobody's any more.
      if (socket.readyState === socket.OPEN) void (async () => listener(message, isBinary))().catch(fail)
    })
  } catch (error) {
    fail(error)
  }
}

/** Answers every upgrade, but for those that `isForOthers` leaves to another listener. */
export function serveSockets(server: Server, services: SocketService[], isForOthers = (_: IncomingMessage) => false) {
  const sockets = new WebSocketServer({ noServer: true, maxPayload: LARGEST_MESSAGE })
  server.on('upgrade', (request, connection, head) => {
    connection.on('error', () => connection.destroy())
    const service = services.find(({ path }) => path === request.url?.split('?')[0])
    if (!service) return isForOthers(request) || refuse(connection, '404 Not Found')
    if (!isFromOwnOrigin(request.headers.origin, request.headers.host)) return refuse(connection, '403 Forbidden')
    if (service.refuses?.(request)) return refuse(connection, '503 Service Unavailable')
    sockets.handleUpgrade(request, connection, head, (socket) => serve(service, socket, request))
  })
}
