import dayjs from 'dayjs'
import 'dayjs/locale/zh-cn'
import ElementPlus from 'element-plus'
import zhCn from 'element-plus/es/locale/lang/zh-cn'
import type { App } from 'vue'
// single parts: the package's root would bring every part of the kit
import VxeButton from 'vxe-pc-ui/es/button'
import VxeCheckbox from 'vxe-pc-ui/es/checkbox'
import VxeIcon from 'vxe-pc-ui/es/icon'
import VxeLoading from 'vxe-pc-ui/es/loading'
import VxeTooltip from 'vxe-pc-ui/es/tooltip'
import VxeUITable, { VxeUI } from 'vxe-table'
import { installFilters } from './grid/filters/install'
import { guardPresses } from './presses'

/** The controls and the data grid, for every screen. */
export function installKit(app: App) {
  guardPresses()
  dayjs.locale('zh-cn') // weeks of the date pickers begin on Monday
  app.use(ElementPlus, { locale: zhCn })
  for (const part of [VxeButton, VxeCheckbox, VxeIcon, VxeLoading, VxeTooltip]) app.use(part)
  app.use(VxeUITable)
  VxeUI.setIcon({ LOADING: '' }) // drawn by the style sheet instead
  VxeUI.setConfig({
    size: 'small',
    table: {
      border: 'inner',
      showOverflow: true,
      rowConfig: { isHover: true, isCurrent: true },
      columnConfig: { resizable: true },
      virtualXConfig: { enabled: true },
      // ten rows more than in view: drawn less often, it scrolls three times as smoothly
      virtualYConfig: { enabled: true, oSize: 10 },
      // a filter panel may be larger than the grid, and starts from what was confirmed last
      filterConfig: { transfer: true, destroyOnClose: true },
    },
  })
  installFilters(app)
}
