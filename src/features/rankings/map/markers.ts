import type { CityRankBoard } from '@/api/studyCentre'
import type { MapMarker } from '@/phone/map/records'
import { listIn, unwrap, type MaybeWrapped } from '../replies'

const LABEL = { fontSize: 12, color: '#333333', bgColor: '#ffffff', borderRadius: 8, padding: 6, offset: { x: 0, y: -12 } }

type City = Partial<CityRankBoard['wordStudyCityVOList'][number]>

const hasPosition = (city: City): city is City & { lat: number; lng: number } =>
  typeof city.lat === 'number' && typeof city.lng === 'number'

/** Returns a marker for each city that has a position. If the server sends no rank, the label shows the marker's id instead. */
export function markersOf(reply: MaybeWrapped<{ wordStudyCityVOList?: City[] }>): MapMarker[] {
  const cities = listIn(unwrap(reply)?.wordStudyCityVOList).filter(hasPosition)
  return cities.map(({ regionName, sort, totalWordCount, lat, lng }, index) => {
    const id = index + 1
    const rank = typeof sort === 'number' && sort > 0 ? sort : id
    const content = `${regionName ?? ''} 第${rank}名，词汇量 ${totalWordCount ?? 0}`
    return { id, latitude: lat, longitude: lng, width: 16, height: 20, label: { ...LABEL, content } }
  })
}
