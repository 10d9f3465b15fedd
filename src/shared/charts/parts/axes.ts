/*
 * Lists the ECharts modules for bar and line charts on a grid or in polar coordinates, with
 * zooming and marks.
 */
import { BarChart, LineChart } from 'echarts/charts'
import { DataZoomComponent, GridComponent, MarkLineComponent, MarkPointComponent, PolarComponent } from 'echarts/components'
import { LegacyGridContainLabel } from 'echarts/features'

export default [
  BarChart,
  LineChart,
  GridComponent,
  PolarComponent,
  DataZoomComponent,
  MarkLineComponent,
  MarkPointComponent,
  LegacyGridContainLabel,
]
