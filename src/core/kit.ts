import dayjs from 'dayjs'
import 'dayjs/locale/zh-cn'
import { ElLoading, provideGlobalConfig } from 'element-plus'
import zhCn from 'element-plus/es/locale/lang/zh-cn'
import type { App } from 'vue'
import { guardPresses } from './presses'

/** What the kit's controls need; the build imports them where a template names them. */
export function installKit(app: App) {
  guardPresses()
  dayjs.locale('zh-cn') // weeks of the date pickers begin on Monday
  provideGlobalConfig({ locale: zhCn }, app, true)
  app.use(ElLoading)
}
