/*
 * Stores what parents report about errors and receives the pictures for such reports. The module
 * adds its own `feedback` list to the shared state, and `/add` appends to it.
 */
import type { ContentErrorReport } from '@/api/englishWordFeedback'
import { EndpointGroup } from '../endpointGroup'
import { Refusal } from '../refusal'
import { receivePicture } from '../media/uploads'
import { addSharedFields, nextId, state } from '../state'

interface Reports {
  feedback: (ContentErrorReport & { id: number; list: string[] })[]
}

declare module '../state' {
  interface State extends Reports {}
}

addSharedFields<Reports>(() => ({ feedback: [] }))

/** Reports of parents about errors in the learning content. */
export const englishWordFeedback = new EndpointGroup('/englishWordFeedback')

englishWordFeedback.post<{ list: string[]; englishWordFeedback: ContentErrorReport }>('/add', ({ parent, body }) => {
  const { list, englishWordFeedback: report } = body
  // A list with at least one entry and a title that isn't blank are both required. The check comes
  // before `nextId`, so a refused report uses up no number.
  if (!list?.length || !report?.title?.trim()) throw new Refusal('请选择反馈类型并填写描述')
  const id = nextId()
  // The report is spread first, so that the server's id, the list and the parent's id win over
  // fields of the same names in the request.
  state.feedback.push({ ...report, id, list, commitId: String(parent.id) })
  return id
})

englishWordFeedback.post<{ img: unknown }>('/img', ({ body }) => receivePicture(body.img))
