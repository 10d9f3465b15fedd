/*
 * Exports a list with the ECharts gauge chart as its only module.
 */
import { GaugeChart } from 'echarts/charts'

export default [GaugeChart]
