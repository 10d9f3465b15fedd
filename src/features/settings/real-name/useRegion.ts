import { computed, reactive, shallowRef } from 'vue'
import type { RegionNode } from '@/api/parent'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { findRegionInfo, loadRegions, regionColumns } from '@/shared/regions/regions'
import { regionCodesOf, regionOf, type RealNameForm } from './form'

/** The region of `form`, and the selector in which it is chosen. */
export function useRegion(form: RealNameForm) {
  const page = usePage()
  const tree = shallowRef<RegionNode[]>([])
  /** The picks in the selector while it is open. */
  const picks = shallowRef<number[]>()

  const isLoaded = computed(() => tree.value.length > 0)
  const columns = computed(() => picks.value && regionColumns(tree.value, picks.value))
  const defaultIndexs = computed(() => findRegionInfo(tree.value, regionCodesOf(form)).indexs)

  async function ensureSysRegion() {
    if (isLoaded.value) return
    try {
      tree.value = await loadRegions()
    } catch {
      if (page.alive) toast('地区数据加载失败')
    }
  }

  /** An application may bring the codes without their names. */
  function fillInNames() {
    const codes = regionCodesOf(form)
    if (!form.regionText && codes.length === 3) Object.assign(form, regionOf(codes, findRegionInfo(tree.value, codes).names))
  }

  async function open() {
    await ensureSysRegion()
    if (isLoaded.value) picks.value = defaultIndexs.value
  }

  const pick = ({ indexs }: { indexs: number[] }) => void (picks.value = indexs)
  const close = () => void (picks.value = undefined)

  /** Levels below the last pick are emptied: they belonged to another region. */
  function confirm({ values }: { values: { label: string; value: string }[] }) {
    if (!values.length) return toast('请选择地区')
    const codes = values.map(({ value }) => value)
    const names = values.map(({ label }) => label)
    Object.assign(form, regionOf(codes, names))
    close()
  }

  return reactive({ isLoaded, columns, defaultIndexs, ensureSysRegion, fillInNames, open, pick, confirm, close })
}
