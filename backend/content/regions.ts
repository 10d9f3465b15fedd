import { useCascaderAreaData } from '@vant/area-data'
import type { RegionNode } from '@/api/parent'
import { REGION_CODES } from '@/api/regionCodes'

type Area = ReturnType<typeof useCascaderAreaData>[number]

const regionOf = ({ value, text, children }: Area): RegionNode => ({
  regionCode: value,
  regionName: text,
  childList: children?.map(regionOf),
})

/** Provinces, their cities and the districts of those, under their official codes. */
export const regions: RegionNode[] = useCascaderAreaData().map(regionOf)

/** In here their codes are text, but they leave as numbers: the app has to cope with either. */
export const withNumericCodes = (record: object) =>
  Object.fromEntries(Object.entries(record).map(([field, value]) => [field, REGION_CODES.has(field) && value ? Number(value) : value]))
