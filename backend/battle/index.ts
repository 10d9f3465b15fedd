import type { IncomingMessage } from 'node:http'
import { Hono } from 'hono'
import { PkMessageCode as Code, type PkClientMessage } from '@/api/pkSocket'
import { holdsBattlePass } from '../sessions'
import type { SocketService } from '../sockets'
import { parentWithId } from '../state'
import { lobbyOf, setApart, type LobbyRules } from './lobby'
import { playerOf } from './players'
import { modeOf } from './questions'
import { enterRoom } from './rooms'

/* The battle server. The address says who connects, and the browser's pass proves it. */

function callerOf({ url }: IncomingMessage) {
  const query = new URLSearchParams(url?.split('?')[1])
  return { parent: parentWithId(query.get('id')), bookId: Number(query.get('bookId')) }
}

export const battle: SocketService = {
  path: '/wss-prod-api/ws',
  refuses(request) {
    const { parent } = callerOf(request)
    return !parent || !holdsBattlePass(parent, request.headers.cookie)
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
      // A late word about another room is not meant for this one.
      else if (!frame.roomNo || frame.roomNo === activity?.roomNo) activity?.hear?.(player, frame)
    }
  },
}

export const battleControls = new Hono()

/** Gives a test's users a lobby of their own, so that tests which run side by side are not matched with each other. */
battleControls.post('/lobby', async (context) => {
  const { userIds, ...rules } = await context.req.json<LobbyRules & { userIds: number[] }>()
  setApart(userIds, rules)
  return context.json({})
})
