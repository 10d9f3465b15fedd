import type { LearnSituationReport, PractisedPoint } from '@/api/learningReport'
import type { ChartOption } from '@/shared/charts/library'
import { rpxTopx } from '@/shared/charts/measures'
import { twoDigits } from '@/shared/time/clock'
import { percentOf } from '../figures'
import { getColor, levelColor } from '../subject/levels'

/** Width and height of the chart, in design units. */
export const SUNBURST_SIZE = 580
/** The part of the width that the rings take. The rest is for the times, which are written around the rings. */
const RINGS_SHARE = 0.86

/** 3725 seconds → "01时 02分05秒". Leaves out hours or minutes that are 0. */
export function formatStudyTime(allTimes?: number | string) {
  const seconds = parseInt(String(allTimes)) || 0
  const part = (count: number, unit: string) => twoDigits(count) + unit
  const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60]
  return (hours ? part(hours, '时 ') : '') + (minutes ? part(minutes, '分') : '') + part(seconds % 60, '秒')
}

function accuracyNode(right: number, wrong: number, isArtTag: boolean) {
  const name = `${Math.floor(percentOf(right * 10, right + wrong)) / 10}%`
  return { name, value: 1, itemStyle: { color: getColor(percentOf(right, right + wrong), isArtTag) } }
}

/**
 * Returns the nodes of one knowledge point, from the centre outwards: the accuracy before it was studied, the accuracy since then, its
 * name in the colour of its level, and the time spent on it.
 */
function branchOf(point: PractisedPoint, seconds: number | string | undefined, isArtTag: boolean) {
  const time = { name: formatStudyTime(seconds), value: 1 }
  const named = { name: point.knowledgeName, value: 1, itemStyle: { color: levelColor(point.lv, isArtTag) }, children: [time] }
  const after = { ...accuracyNode(point.correctNum ?? 0, point.mistakeNum ?? 0, isArtTag), children: [named] }
  return { ...accuracyNode(point.beCorrectNum ?? 0, point.beMistakeNum ?? 0, isArtTag), children: [after] }
}

const ring = (from: number, to: number) => ({ radius: [from, to].map((percent) => `${percent * RINGS_SHARE}%`) })

/** Returns the label style of the times, which must fit the length of an arc. On short arcs, the hours get a line of their own. */
function timeLabel(arcLength: number) {
  const isShort = arcLength < 140
  return {
    rotate: 'tangential',
    overflow: 'none',
    fontSize: rpxTopx(Math.min(isShort ? 18 : 20, arcLength / 4.7)),
    formatter: ({ name }: { name: string }) => (isShort ? name.replace(' ', '\n') : name),
  }
}

type Practice = Pick<LearnSituationReport, 'studentKnowledgeDaysVOList' | 'knowListVos'>

/** Returns a chart of the practised knowledge points, or an empty option if there are none. */
export function knowledgeSunburst({ studentKnowledgeDaysVOList: points, knowListVos }: Practice, isArtTag: boolean): ChartOption {
  if (!points.length) return {}
  const times = new Map(knowListVos?.map(({ knowledgeName, allTimes }) => [knowledgeName, allTimes]))
  /** Returns the length of one knowledge point's arc at a distance from the centre: 0 is the centre, 1 the outer edge of the rings. */
  const arcLengthAt = (distance: number) => (Math.PI * SUNBURST_SIZE * RINGS_SHARE * distance) / points.length
  const fontSize = rpxTopx(Math.min(20, arcLengthAt(0.25)))
  return {
    series: [
      {
        type: 'sunburst',
        radius: [0, `${100 * RINGS_SHARE}%`],
        sort: null,
        nodeClick: false,
        data: points.map((point) => branchOf(point, times.get(point.knowledgeName) ?? point.allTimes, isArtTag)),
        // The outline keeps white letters legible on the light colours.
        label: {
          width: rpxTopx(120),
          fontSize,
          color: '#fff',
          overflow: 'break',
          textBorderColor: 'rgba(0,40,60,0.55)',
          textBorderWidth: 2,
        },
        levels: [
          {},
          ring(16, 44),
          { ...ring(42, 72), itemStyle: { borderWidth: rpxTopx(4) } },
          { ...ring(72, 100), label: { rotate: 'tangential', width: rpxTopx(Math.min(120, arcLengthAt(0.8) - 6)) } },
          {
            ...ring(100, 100),
            itemStyle: { borderWidth: rpxTopx(6) },
            label: {
              ...timeLabel(arcLengthAt(1)),
              position: 'outside',
              align: 'center',
              distance: rpxTopx(18),
              color: '#000',
              textBorderWidth: 0,
              padding: rpxTopx(6),
            },
          },
        ],
      },
    ],
  }
}
