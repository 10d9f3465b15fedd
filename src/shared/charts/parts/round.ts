/*
 * Lists the ECharts modules for pie and sunburst charts and label layout.
 */
import { PieChart, SunburstChart } from 'echarts/charts'
import { LabelLayout } from 'echarts/features'

export default [PieChart, SunburstChart, LabelLayout]
