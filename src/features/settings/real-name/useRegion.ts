import { computed, reactive, shallowRef } from 'vue'
import type { RegionNode } from '@/api/parent'
import type { Id } from '@/api/records'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { findRegionInfo, loadRegions, regionColumns } from '@/shared/regions/regions'
import { regionCodesOf, regionOf, type RealNameForm } from './form'

/** The region in `form`, and the selector in which the parent chooses it. */
export function useRegion(form: RealNameForm) {
  const page = usePage()
  const tree = shallowRef<RegionNode[]>([])
  /** The selected index of each column. Undefined while the selector is closed. */
  const selectedIndexes = shallowRef<number[]>()

  const isLoaded = computed(() => tree.value.length > 0)
  const columns = computed(() => selectedIndexes.value && regionColumns(tree.value, selectedIndexes.value))
  const defaultIndexs = computed(() => findRegionInfo(tree.value, regionCodesOf(form)).indexs)

  async function ensureSysRegion() {
    if (isLoaded.value) return
    try {
      tree.value = await loadRegions()
    } catch {
      if (page.alive) toast('地区数据加载失败')
    }
  }

  /** Adds the names of the region if the application has only its codes. */
  function fillInNames() {
    const codes = regionCodesOf(form)
    if (!form.regionText && codes.length === 3) Object.assign(form, regionOf(codes, findRegionInfo(tree.value, codes).names))
  }

  async function open() {
    await ensureSysRegion()
    if (isLoaded.value) selectedIndexes.value = defaultIndexs.value
  }

  const select = ({ indexs }: { indexs: number[] }) => void (selectedIndexes.value = indexs)
  const close = () => void (selectedIndexes.value = undefined)

  /** Puts the selected region into the form. If no city or district was selected, removes the old one. */
  function confirm({ values }: { values: { label: string; value: Id }[] }) {
    if (!values.length) return toast('请选择地区')
    const codes = values.map(({ value }) => value)
    const names = values.map(({ label }) => label)
    Object.assign(form, regionOf(codes, names))
    close()
  }

  return reactive({ isLoaded, columns, defaultIndexs, ensureSysRegion, fillInNames, open, select, confirm, close })
}
