/*
 * Exports a list with the ECharts radar chart as its only module.
 */
import { RadarChart } from 'echarts/charts'

export default [RadarChart]
