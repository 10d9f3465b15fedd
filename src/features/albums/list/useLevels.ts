import { shallowReactive } from 'vue'
import { fetchAllVideoAlbumLevels, type VideoAlbumLevel } from '@/api/videoAlbum'

interface VideoAlbumLevelTab {
  id: number
  label: string
  value: string
}

const mapLevelToTab = ({ id, levelName }: VideoAlbumLevel): VideoAlbumLevelTab => ({ id, label: levelName, value: String(id) })

export type Levels = ReturnType<typeof useLevels>

export function useLevels() {
  const levels = shallowReactive({
    tabs: [] as VideoAlbumLevelTab[],
    /** The chosen tab's value; empty without tabs. */
    active: '',
    state: 'loading' as 'loading' | 'loaded' | 'failed',

    /** The choice stays as long as its level does. */
    async load() {
      levels.state = 'loading'
      try {
        levels.tabs = (await fetchAllVideoAlbumLevels(1)).map(mapLevelToTab)
        levels.state = 'loaded'
      } catch (error) {
        console.error('视频等级列表加载失败', error)
        Object.assign(levels, { tabs: [], state: 'failed' })
      }
      if (!levels.tabs.some(({ value }) => value === levels.active)) levels.active = levels.tabs[0]?.value ?? ''
    },
  })
  return levels
}
