import { useCascaderAreaData } from '@vant/area-data'
import type { RegionNode } from '@/api/parent'
import { REGION_CODES } from '@/api/regionCodes'

type Area = ReturnType<typeof useCascaderAreaData>[number]

export interface Region extends RegionNode {
  regionCode: string
  childList?: Region[]
}

const regionOf = ({ value, text, children }: Area): Region => ({
  regionCode: value,
  regionName: text,
  childList: children?.map(regionOf),
})

/** The provinces with their cities and districts, with official codes. */
export const regions: Region[] = useCascaderAreaData().map(regionOf)

/** Converts the region codes of an answer from text to numbers, as the real server sends some of them. */
export const withNumericCodes = (record: object) =>
  Object.fromEntries(Object.entries(record).map(([field, value]) => [field, REGION_CODES.has(field) && value ? Number(value) : value]))
