/*
 * Lets parents open, join and leave a room for a battle. The rooms themselves are kept by the
 * battle module; the handlers only turn the request's values into its arguments.
 */
import { modeOf } from '../battle/questions'
import { joinRoom, openRoom, quitRoom } from '../battle/rooms'
import { EndpointGroup } from '../endpointGroup'

export const pkRoom = new EndpointGroup('/pk')

// Neither field can be relied on to have the right type, so both are converted before a room is
// opened.
pkRoom.post<{ bookId?: unknown; model?: unknown }>('/createRoomQuestion', ({ parent, body }) => ({
  roomNo: openRoom(parent, Number(body.bookId), modeOf(body.model)),
}))
pkRoom.get('/joinRoom', ({ parent, query }) => joinRoom(parent, query.roomNo))
pkRoom.get('/cleanRoom', ({ parent, query }) => quitRoom(parent, query.roomNo))
