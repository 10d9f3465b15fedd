import { withTextCodes } from '@/api/regionCodes'
import { withNumericCodes } from '../content/regions'
import { Group } from '../group'
import { bindRegion, changeRegion } from '../rules/rankings/bindings'

/** The regions of a shareholder. */
export const regionBinding = new Group('/parent')

regionBinding.get('/getParentBindAddress', ({ parent }) => parent.boundRegions.map(withNumericCodes))

regionBinding.post<{ regionCode: unknown; type: unknown }>('/bindAddress', ({ parent, body }) =>
  bindRegion(parent, Number(body.type), withTextCodes(body).regionCode),
)

regionBinding.post<{ id: unknown; regionCode: unknown }>('/updateBindAddress', ({ parent, body }) =>
  changeRegion(parent, Number(body.id), withTextCodes(body).regionCode),
)
