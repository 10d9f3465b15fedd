import { reactive, shallowRef } from 'vue'
import { fetchAllVideoAlbumLevels, type VideoAlbumLevel } from '@/api/videoAlbum'
import { usePagedList } from '@/shared/controls/usePagedList'

const mapLevelToTab = ({ id, levelName }: VideoAlbumLevel) => ({ key: String(id), label: levelName })

export type Levels = ReturnType<typeof useLevels>

/** Returns the levels of albums as tabs, and the key of the chosen tab. It is empty if there are no tabs. */
export function useLevels() {
  const tabs = usePagedList(async () => (await fetchAllVideoAlbumLevels(1)).map(mapLevelToTab), { log: '视频等级列表加载失败' })
  const active = shallowRef('')

  /** Reloads the levels. If the chosen one no longer exists, chooses the first. */
  async function load() {
    await tabs.reload()
    if (!tabs.items.some(({ key }) => key === active.value)) active.value = tabs.items[0]?.key ?? ''
  }

  return reactive({ tabs, active, load })
}
