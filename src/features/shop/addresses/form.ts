import type { PostalAddress, RegionNode } from '@/api/parent'
import type { Id } from '@/api/records'
import { isValidPhone } from '@/shared/forms/phone'
import { findRegionInfo } from '@/shared/regions/regions'
import type { AddressRow } from './address'

/** Province, city and district, in this order. If a code is missing or unknown, `names` ends before it. */
export interface Region {
  codes: Id[]
  names: string[]
  /** The indexes of the picked items in the columns of the picker. Empty if a name is missing. */
  picks: number[]
}

interface AddressForm {
  name: string
  phone: string
  region: Region
  detailedAddress: string
  isDefault: boolean
}

const LEVELS = ['province', 'city', 'area'] as const

function regionOf(row: Partial<AddressRow>, tree: RegionNode[]): Region {
  const codes = LEVELS.map((level) => row[level] ?? '')
  const { names, indexs } = findRegionInfo(tree, codes)
  return { codes, names, picks: indexs }
}

export const formOf = (row: Partial<AddressRow>, tree: RegionNode[]): AddressForm => ({
  name: row.name ?? '',
  phone: row.phone ?? '',
  region: regionOf(row, tree),
  detailedAddress: row.detailedAddress ?? '',
  isDefault: row.isDefault === 1 || row.isDefault === true,
})

/** Returns the first reason why the form can't be saved, or undefined if it can. */
export function objectionTo({ name, phone, region, detailedAddress }: AddressForm) {
  const [province, city, area] = region.codes
  if (!name.trim()) return '请输入收货人'
  if (!phone.trim()) return '请输入手机号'
  if (!isValidPhone(phone)) return '请输入正确的手机号'
  if (!province) return '请选择省份'
  if (!city) return '请选择城市'
  if (!area) return '请选择区县'
  if (!detailedAddress.trim()) return '请输入详细地址'
}

/** Returns the record to save. An unchanged region that is missing in the stored tree keeps the name that it has in `row`. */
export function recordOf(form: AddressForm, row: Partial<AddressRow>): Omit<PostalAddress, 'id' | 'userId'> {
  const { codes, names } = form.region
  const [province = '', city = '', area = ''] = codes
  const [provinceName = '', cityName = '', areaName = ''] = LEVELS.map(
    (level, index) => names[index] || (codes[index] === row[level] && row[`${level}Name`]) || '',
  )
  return {
    name: form.name.trim(),
    phone: form.phone.trim(),
    detailedAddress: form.detailedAddress.trim(),
    isDefault: form.isDefault ? 1 : 0,
    ...{ province, city, area, provinceName, cityName, areaName },
  }
}
