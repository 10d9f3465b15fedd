/*
 * Lists, adds and changes the regions bound to a parent. Type, id and region code may arrive as
 * number or text, so they are converted before the rules compare them.
 */
import { withTextCodes } from '@/api/regionCodes'
import { withNumericCodes } from '../content/regions'
import { EndpointGroup } from '../endpointGroup'
import { bindRegion, changeRegion } from '../rules/rankings/bindings'

/** Shareholders can bind a province, a city and a district to their account. */
export const regionBinding = new EndpointGroup('/parent')

regionBinding.get('/getParentBindAddress', ({ parent }) => parent.boundRegions.map(withNumericCodes))

// Number turns '3' into 3 and a word into NaN, which equals no type.
regionBinding.post<{ regionCode: unknown; type: unknown }>('/bindAddress', ({ parent, body }) =>
  bindRegion(parent, Number(body.type), withTextCodes(body).regionCode),
)

regionBinding.post<{ id: unknown; regionCode: unknown }>('/updateBindAddress', ({ parent, body }) =>
  changeRegion(parent, Number(body.id), withTextCodes(body).regionCode),
)
