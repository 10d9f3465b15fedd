/*
 * Lists the ECharts modules for graphics, legends, titles and tooltips.
 */
import { GraphicComponent, LegendComponent, TitleComponent, TooltipComponent } from 'echarts/components'

export default [GraphicComponent, LegendComponent, TitleComponent, TooltipComponent]
