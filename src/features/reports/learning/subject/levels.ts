import type { Level } from '@/api/learningReport'
import { medalPicture, reportPicture } from '@/shared/charts/pictures'

/* Each knowledge point has one of six levels, 0 to 5. For arts books, these are combined in pairs, so that there are three. */

export const knowLv = [
  { name: '入门', color: '#00D8D2' },
  { name: '及格', color: '#6ce8a8' },
  { name: '掌握', color: '#6fcf3e' },
  { name: '熟练', color: '#FF7B00' },
  { name: '变通', color: '#8519FC' },
  { name: '优秀', color: '#FF0E52' },
]

export const artKnowLv = [
  { name: '初阶', color: 'rgb(84 218 167)' },
  { name: '中坚', color: 'rgb(80 121 239)' },
  { name: '巅峰', color: 'rgb(243, 106, 99)' },
]

const NO_LEVEL = '#94A6D4'

/** Returns how many of the thresholds a value has reached. */
const countReached = (value: number, thresholds: number[]) => thresholds.filter((threshold) => value >= threshold).length
const artLevel = (level: Level) => countReached(level ?? 0, [2, 4])
const artMedal = (number: number) => reportPicture(`common/medal_${number}.png`)

export const levelColor = (level: Level, isArtTag: boolean) =>
  (isArtTag ? artKnowLv[artLevel(level)] : knowLv[level ?? -1])?.color ?? NO_LEVEL

/** Returns the colour for an accuracy in percent. */
export const getColor = (rate: number, isArtTag: boolean) =>
  (isArtTag ? artKnowLv[countReached(rate, [60, 80])] : knowLv[countReached(rate, [60, 70, 80, 90])])!.color

/** Returns the picture of the medal that is shown before a knowledge point's name. */
export function disposeImg(level: Level | undefined, isArtTag: boolean) {
  if (!isArtTag) return medalPicture(level)
  return artMedal(level === null || level === undefined ? 1 : artLevel(level) + 2)
}

/** The colours of the rings, which differ a little from the levels' colours: first of the filled part, then of the rest. */
const RING_COLORS = [
  ['#00DBD3', '#C9EDEC'],
  ['#04D692', '#D1F0E6'],
  ['#2AD808', '#CCF1C9'],
  ['#FB7E15', '#FFECCA'],
  ['#AE5AF9', '#F3E4FF'],
  ['#FF0036', '#FFE5ED'],
] as const
const ART_TRACK_COLORS = ['#CCF1C9', '#C9EDEC', '#FFE5ED']

/** Returns a ring for each level, with the number of knowledge points on this level. */
export function levelRings(gradeMap: Record<number, number> | undefined, isArtTag: boolean) {
  const count = (level: number) => gradeMap?.[level] ?? 0
  if (isArtTag) {
    return artKnowLv.map(({ name, color }, pair) => {
      return {
        lable: name,
        color,
        trackcolor: ART_TRACK_COLORS[pair]!,
        value: count(2 * pair) + count(2 * pair + 1),
        icon: artMedal(pair + 1),
      }
    })
  }
  return RING_COLORS.map(([color, trackcolor], level) => ({
    lable: knowLv[level]!.name,
    color,
    trackcolor,
    value: count(level),
    icon: medalPicture(level),
  }))
}
