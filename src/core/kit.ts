import dayjs from 'dayjs'
import 'dayjs/locale/zh-cn'
import ElementPlus from 'element-plus'
import zhCn from 'element-plus/es/locale/lang/zh-cn'
import type { App } from 'vue'
import { guardPresses } from './presses'

/** The controls, for every screen. */
export function installKit(app: App) {
  guardPresses()
  dayjs.locale('zh-cn') // weeks of the date pickers begin on Monday
  app.use(ElementPlus, { locale: zhCn })
}
