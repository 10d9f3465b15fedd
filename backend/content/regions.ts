import { useCascaderAreaData } from '@vant/area-data'
import type { RegionNode } from '@/api/parent'

type Area = ReturnType<typeof useCascaderAreaData>[number]

const regionOf = ({ value, text, children }: Area): RegionNode => ({
  regionCode: value,
  regionName: text,
  childList: children?.map(regionOf) ?? [],
})

/** Provinces, their cities and the districts of those, under their official codes. */
export const regions: RegionNode[] = useCascaderAreaData().map(regionOf)
