import { newHomeworkStudent } from '@/api/learningReport'
import type { PaperReport } from '@/api/papers'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import type { ChartOption } from '@/shared/charts/library'
import { generateColors } from '@/shared/charts/palette'
import { useRecord } from '@/shared/controls/useRecord'
import { gaugeOf, pieOf, radarOf, ringsOf } from './charts'
import { studyPlanOf } from './plan'

const FAILURE = '获取答卷报告失败'

export interface ChartOptions {
  gauge: ChartOption
  pie: ChartOption
  /** The colours of the pie's slices, for its legend. */
  colors: string[]
  radar: ChartOption
  rings: ChartOption[]
}

function chartsOf({ knowledgeHomeworkVOList: points, correctNumRate, accuracyAnalysisVO }: PaperReport): ChartOptions {
  const colors = generateColors(points.length)
  return {
    gauge: gaugeOf(correctNumRate),
    pie: pieOf(points, colors),
    colors,
    radar: radarOf(points),
    rings: ringsOf(accuracyAnalysisVO),
  }
}

/** Loads the report of the page's answer sheet, and computes its charts and the study plan. */
export function usePaperReport() {
  const page = usePage<{ homeworkStudentId: string }>()

  const report = useRecord(
    async () => {
      const { data: record } = await newHomeworkStudent(page.query.homeworkStudentId)
      try {
        return { record, charts: chartsOf(record), plan: studyPlanOf(record) }
      } catch (error) {
        // The HTTP client shows a message only if the request itself fails.
        if (page.alive) toast(FAILURE)
        throw error
      }
    },
    { log: FAILURE },
  )
  page.onShow(report.reload)
  return report
}
