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

/** The controls and the data grid, for every screen. */
export function installKit(app: App) {
  app.use(ElementPlus, { locale: zhCn })
  for (const part of [VxeButton, VxeCheckbox, VxeIcon, VxeLoading, VxeTooltip]) app.use(part)
  app.use(VxeUITable)
  VxeUI.setConfig({
    table: {
      border: 'inner',
      size: 'small',
      showOverflow: true,
      rowConfig: { isHover: true, isCurrent: true },
      columnConfig: { resizable: true },
    },
  })
}
