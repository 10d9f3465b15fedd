import type { LearnSituationReport, PractisedPoint } from '@/api/learningReport'
import type { ChartOption } from '@/shared/charts/library'
import { rpxTopx } from '@/shared/charts/measures'
import { twoDigits } from '@/shared/time/clock'
import { percentOf } from '../figures'
import { getColor, levelColor } from '../subject/levels'

/** The side of the chart's square, in design units. */
export const SUNBURST_SIZE = 580
/** The share of it that the rings fill; the times stand in the rest. */
const FILLED = 0.86

/** 3725 seconds are "01时 02分05秒"; hours and minutes that are zero are left out. */
export function timeText(allTimes?: number | string) {
  const seconds = parseInt(String(allTimes)) || 0
  const part = (count: number, unit: string) => twoDigits(count) + unit
  const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60]
  return (hours ? part(hours, '时 ') : '') + (minutes ? part(minutes, '分') : '') + part(seconds % 60, '秒')
}

function rateNode(right: number, wrong: number, isArtTag: boolean) {
  const name = `${Math.floor(percentOf(right * 10, right + wrong)) / 10}%`
  return { name, value: 1, itemStyle: { color: getColor(percentOf(right, right + wrong), isArtTag) } }
}

/** From the centre outwards: the rate before study, the rate after it, the point in its level's colour, the time spent. */
function branchOf(point: PractisedPoint, seconds: number | string | undefined, isArtTag: boolean) {
  const time = { name: timeText(seconds), value: 1 }
  const named = { name: point.knowledgeName, value: 1, itemStyle: { color: levelColor(point.lv, isArtTag) }, children: [time] }
  const after = { ...rateNode(point.correctNum ?? 0, point.mistakeNum ?? 0, isArtTag), children: [named] }
  return { ...rateNode(point.beCorrectNum ?? 0, point.beMistakeNum ?? 0, isArtTag), children: [after] }
}

const ring = (from: number, to: number) => ({ radius: [from, to].map((percent) => `${percent * FILLED}%`) })

/** A time shrinks to the length of its arc, and breaks after its hours or not at all. */
function timeLabel(arc: number) {
  const isTight = arc < 140
  return {
    rotate: 'tangential',
    overflow: 'none',
    fontSize: rpxTopx(Math.min(isTight ? 18 : 20, arc / 4.7)),
    formatter: ({ name }: { name: string }) => (isTight ? name.replace(' ', '\n') : name),
  }
}

export type Practice = Pick<LearnSituationReport, 'studentKnowledgeDaysVOList' | 'knowListVos'>

/** Empty when nothing was practised. */
export function knowledgeSunburst({ studentKnowledgeDaysVOList: points, knowListVos }: Practice, isArtTag: boolean): ChartOption {
  if (!points.length) return {}
  const times = new Map(knowListVos?.map(({ knowledgeName, allTimes }) => [knowledgeName, allTimes]))
  /** The length of one point's arc at a share of the radius. Labels shrink and break to stay within it. */
  const arcAt = (share: number) => (Math.PI * SUNBURST_SIZE * FILLED * share) / points.length
  const fontSize = rpxTopx(Math.min(20, arcAt(0.25)))
  return {
    series: [
      {
        type: 'sunburst',
        radius: [0, `${100 * FILLED}%`],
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
          { ...ring(72, 100), label: { rotate: 'tangential', width: rpxTopx(Math.min(120, arcAt(0.8) - 6)) } },
          {
            ...ring(100, 100),
            itemStyle: { borderWidth: rpxTopx(6) },
            label: {
              ...timeLabel(arcAt(1)),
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
