import { shallowReactive } from 'vue'
import { newHomeworkStudent } from '@/api/learningReport'
import type { PaperReport } from '@/api/papers'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import type { ChartOption } from '@/shared/charts/library'
import { generateColors } from '@/shared/charts/palette'
import { comparisonRings, knowledgePie, knowledgeRadar, rateGauge } from './charts'
import { studyPlanOf, type StudyPlan } from './plan'

const FAILURE = '获取答卷报告失败'

export interface ChartOptions {
  gauge: ChartOption
  pie: ChartOption
  /** Of the pie's slices, for its legend. */
  colors: string[]
  radar: ChartOption
  rings: ChartOption[]
}

/** The report of the page's answer sheet. A failed load empties the record; charts and plan stay as last built. */
export function usePaperReport() {
  const page = usePage<{ homeworkStudentId: string }>()
  const chartOptions = shallowReactive<ChartOptions>({ gauge: {}, pie: {}, colors: [], radar: {}, rings: [] })
  const report = shallowReactive({
    isShow: false,
    defaultData: {} as Partial<PaperReport>,
    chartOptions,
    plan: { pendingList: [], unmasteredList: [], otherList: [] } as StudyPlan,
    load,
  })

  /** Throws at the first list that the record lacks. */
  function initFn(record: PaperReport) {
    const points = record.knowledgeHomeworkVOList
    chartOptions.gauge = rateGauge(record.correctNumRate)
    const colors = generateColors(points.length)
    Object.assign(chartOptions, { pie: knowledgePie(points, colors), colors, radar: knowledgeRadar(points) })
    chartOptions.rings = comparisonRings(record.accuracyAnalysisVO)
    report.plan = studyPlanOf(record)
  }

  async function load() {
    report.isShow = false
    let isAnswered = false
    try {
      const { data } = await newHomeworkStudent(page.query.homeworkStudentId)
      isAnswered = true
      initFn(data)
      report.defaultData = data
    } catch (error) {
      console.error(FAILURE, error)
      report.defaultData = {}
      // Of a failed request the client has told already.
      if (isAnswered && page.alive) toast(FAILURE)
    }
    report.isShow = true
  }

  return report
}
