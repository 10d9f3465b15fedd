import { newHomeworkStudent } from '@/api/learningReport'
import type { PaperReport } from '@/api/papers'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import type { ChartOption } from '@/shared/charts/library'
import { generateColors } from '@/shared/charts/palette'
import { useRecord } from '@/shared/controls/useRecord'
import { comparisonRings, knowledgePie, knowledgeRadar, rateGauge } from './charts'
import { studyPlanOf } from './plan'

const FAILURE = '获取答卷报告失败'

export interface ChartOptions {
  gauge: ChartOption
  pie: ChartOption
  /** Of the pie's slices, for its legend. */
  colors: string[]
  radar: ChartOption
  rings: ChartOption[]
}

function chartsOf({ knowledgeHomeworkVOList: points, correctNumRate, accuracyAnalysisVO }: PaperReport): ChartOptions {
  const colors = generateColors(points.length)
  return {
    gauge: rateGauge(correctNumRate),
    pie: knowledgePie(points, colors),
    colors,
    radar: knowledgeRadar(points),
    rings: comparisonRings(accuracyAnalysisVO),
  }
}

/** The report of the page's answer sheet, with its charts and plan. One that lacks a list has failed. */
export function usePaperReport() {
  const page = usePage<{ homeworkStudentId: string }>()

  const report = useRecord(
    async () => {
      const { data: record } = await newHomeworkStudent(page.query.homeworkStudentId)
      try {
        return { record, charts: chartsOf(record), plan: studyPlanOf(record) }
      } catch (error) {
        // Of a failed request the client has told already.
        if (page.alive) toast(FAILURE)
        throw error
      }
    },
    { log: FAILURE },
  )
  page.onShow(report.reload)
  return report
}
