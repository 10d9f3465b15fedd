import { Group } from '../group'
import { bindRegion, changeRegion } from '../rules/rankings/bindings'

/** The regions of a shareholder. */
export const regionBinding = new Group('/parent')

regionBinding.get('/getParentBindAddress', ({ parent }) => parent.boundRegions)

regionBinding.post<{ regionCode: unknown; type: unknown }>('/bindAddress', ({ parent, body }) =>
  bindRegion(parent, Number(body.type), body.regionCode),
)

regionBinding.post<{ id: unknown; regionCode: unknown }>('/updateBindAddress', ({ parent, body }) =>
  changeRegion(parent, Number(body.id), body.regionCode),
)
