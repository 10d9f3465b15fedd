import { modeOf } from '../battle/questions'
import { admitToRoom, openRoom, quitRoom } from '../battle/rooms'
import { Group } from '../group'

export const pkRoom = new Group('/pk')

pkRoom.post<{ bookId?: unknown; model?: unknown }>('/createRoomQuestion', ({ parent, body }) => ({
  roomNo: openRoom(parent, Number(body.bookId), modeOf(body.model)),
}))
pkRoom.get('/joinRoom', ({ parent, query }) => admitToRoom(parent, query.roomNo))
pkRoom.get('/cleanRoom', ({ parent, query }) => quitRoom(parent, query.roomNo))
