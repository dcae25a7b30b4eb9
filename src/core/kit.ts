import dayjs, { type PluginFunc } from 'dayjs'
import 'dayjs/locale/zh-cn'
import customParseFormat from 'dayjs/plugin/customParseFormat'
import { dayjs as datesOfKit, ElLoading, provideGlobalConfig } from 'element-plus'
import zhCn from 'element-plus/es/locale/lang/zh-cn'
import type { App } from 'vue'
import { guardPresses } from './presses'

/** Whether a text names a day of the calendar, read by a format or as year, month and day; what it lacks isn't looked at. */
function isRealDay(text: string, format: unknown) {
  const parts =
    typeof format === 'string' ? text.match(/\d+/g) : /^(\d{4})[-/]?(\d\d?)?[-/]?(\d\d?)?/.exec(text)?.slice(1)
  const names = typeof format === 'string' ? format.match(/[A-Za-z]+/g) : ['YYYY', 'MM', 'DD']
  const [year, month, day] = ['YYYY', 'MM', 'DD'].map((name) =>
    Number(parts?.[names?.findIndex((own) => own === name) ?? -1]),
  )
  return !(month! > 12 || day! > new Date(year!, month!, 0).getDate())
}

/** Left to itself, the library takes the 30th of February for the 2nd of March, and the kit's date fields with it. */
const onlyRealDays: PluginFunc = (_, Dayjs) => {
  const prototype = Dayjs.prototype as unknown as { parse(given: { date: unknown; args?: unknown[] }): void }
  const { parse } = prototype
  prototype.parse = function (given) {
    const isReal = typeof given.date !== 'string' || isRealDay(given.date, given.args?.[1])
    parse.call(this, isReal ? given : { ...given, date: '' })
  }
}

/** What the kit's controls need; the build imports them where a template names them. */
export function installKit(app: App) {
  guardPresses()
  // in this order: the date fields, loaded later, bring the first one too
  datesOfKit.extend(customParseFormat)
  datesOfKit.extend(onlyRealDays)
  dayjs.locale('zh-cn') // weeks of the date pickers begin on Monday
  provideGlobalConfig({ locale: zhCn }, app, true)
  app.use(ElLoading)
}
