import type { IncomingMessage } from 'node:http'
import { Hono } from 'hono'
import { PkMessageCode as Code, type PkClientMessage } from '@/api/pkSocket'
import { APP_URL } from '../origin'
import { hasBattlePass } from '../sessions'
import type { SocketService } from '../sockets'
import { parentWithId } from '../state'
import { lobbyOf, setOwnLobby, type LobbyRules } from './lobby'
import { playerOf } from './players'
import { modeOf } from './questions'
import { enterRoom } from './rooms'

/*
 * The battle server: a socket over which learners find an opponent and play. The address of the socket contains the learner's id, and
 * a cookie proves that it is their own.
 */

function callerOf({ url }: IncomingMessage) {
  const query = new URLSearchParams(url?.split('?')[1])
  return { parent: parentWithId(query.get('id')), bookId: Number(query.get('bookId')) }
}

export const battle: SocketService = {
  path: '/wss-prod-api/ws',
  refuses(request) {
    const { parent } = callerOf(request)
    // If the app is on another host, the learner's id is enough: browsers don't store the cookie then.
    return !parent || !(APP_URL || hasBattlePass(parent, request.headers.cookie))
  },
  connect(socket, request) {
    const { parent, bookId } = callerOf(request)
    const player = playerOf(parent!)
    player.connect(socket, bookId)
    socket.on('close', (code) => player.disconnect(socket, code))

    return (message) => {
      const frame = JSON.parse(String(message)) as PkClientMessage
      const { activity, parent } = player
      if (frame.code === Code.MATCH) lobbyOf(parent.id).enter(player, modeOf(frame.mode))
      else if (frame.code === Code.ENTER_ROOM) enterRoom(player, String(frame.roomNo))
      // Ignores late messages about an earlier room.
      else if (!frame.roomNo || frame.roomNo === activity?.roomNo) activity?.onMessage?.(player, frame)
    }
  },
}

/** Endpoints for browser tests. */
export const battleControls = new Hono()

/** Gives the users of a test their own lobby, so that they are not matched with those of tests that run at the same time. */
battleControls.post('/lobby', async (context) => {
  const { userIds, ...rules } = await context.req.json<LobbyRules & { userIds: number[] }>()
  setOwnLobby(userIds, rules)
  return context.json({})
})
