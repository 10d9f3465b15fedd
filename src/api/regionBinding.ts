import { httpGet, httpPost } from '@/http/http'
import type { Id } from './records'
import { withTextCodes } from './regionCodes'

/** A region that a shareholder has chosen as their own. No other shareholder can choose it. */
export interface BoundRegion {
  id: number
  /** 1 province, 2 city, 3 district. */
  type: number
  regionCode: string
  regionName: string
  /** The previous region, if the shareholder has changed it. */
  oldRegionCode?: string | null
}

export const getParentBindAddress = () =>
  httpGet<BoundRegion[] | { data: BoundRegion[] }>('/parent/getParentBindAddress').then(withTextCodes)

/** The server expects `type` as text here. `regionCode` is sent as `fetchSysRegion` returns it. */
export const bindAddress = (data: { regionCode: Id; type: '1' | '2' | '3' }) => httpPost<unknown>('/parent/bindAddress', data)

export const updateBindAddress = (data: { id: number; regionCode: Id }) => httpPost<unknown>('/parent/updateBindAddress', data)
