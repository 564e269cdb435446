/*
 * Registers the line and pie charts with their helpers before handing out `init`; a series type
 * that isn't registered here can't be drawn.
 */
import { LineChart, PieChart } from 'echarts/charts'
import { GridComponent, TooltipComponent } from 'echarts/components'
import { init, use } from 'echarts/core'
import { LabelLayout } from 'echarts/features'
import { CanvasRenderer } from 'echarts/renderers'

use([LineChart, PieChart, GridComponent, TooltipComponent, LabelLayout, CanvasRenderer])

export { init }
