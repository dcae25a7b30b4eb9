import dayjs, { type PluginFunc } from 'dayjs'
import 'dayjs/locale/zh-cn'
import customParseFormat from 'dayjs/plugin/customParseFormat'
import { dayjs as datesOfKit, ElLoading, provideGlobalConfig } from 'element-plus'
import zhCn from 'element-plus/es/locale/lang/zh-cn'
import type { App } from 'vue'
import { typedDate } from './fields/typedDate'
import { guardPresses } from './presses'
import { guardTrees } from './treeKeys'

/** Whether a text names a day and a time there are, read by a format or as year, month and day; what it lacks isn't looked at. */
function isReal(text: string, format?: string) {
  const parts = format === undefined ? /^(\d{4})[-/]?(\d\d?)?[-/]?(\d\d?)?/.exec(text)?.slice(1) : text.match(/\d+/g)
  const names = format === undefined ? ['YYYY', 'MM', 'DD'] : format.match(/[A-Za-z]+/g)
  const part = (name: string) => Number(parts?.[names?.indexOf(name) ?? -1])
  const isPastMonth = part('DD') > new Date(part('YYYY'), part('MM'), 0).getDate()
  return !(part('MM') > 12 || isPastMonth || part('HH') > 24 || part('mm') > 59 || part('ss') > 59)
}

/**
 * The kit's date fields read through the library what people type. Left to itself, it takes the 30th of February for the
 * 2nd of March, and knows neither 9点 nor full-width digits.
 */
const readsWhatPeopleType: PluginFunc = (_, Dayjs) => {
  const prototype = Dayjs.prototype as unknown as { parse(given: { date: unknown; args?: unknown[] }): void }
  const { parse } = prototype
  prototype.parse = function (given) {
    const format = typeof given.args?.[1] === 'string' ? given.args[1] : undefined
    if (typeof given.date !== 'string') return parse.call(this, given)
    const text = format === undefined ? given.date : typedDate(given.date, format)
    parse.call(this, { ...given, date: isReal(text, format) ? text : '' })
  }
}

/**
 * A range is read when it is left. In between, the kit would join a typed day with the old one in the other field, and
 * after a Tab to that field close its panel at the first click into it.
 */
function guardRange(event: Event) {
  const isTab = event instanceof KeyboardEvent && event.key === 'Tab'
  if (event.type !== 'change' && !isTab) return
  const typedIn = isTab ? '.el-range-input:has(~ .el-range-input)' : '.el-range-input'
  if (event.target instanceof Element && event.target.matches(typedIn)) event.stopPropagation()
}

/** Esc closes the list of a select. Once that is closed, it is for the dialog around it, which the kit wouldn't let know. */
function passOnEscape(event: KeyboardEvent) {
  const { key, target } = event
  if (key !== 'Escape' || !(target instanceof Element) || !target.matches('.el-select [aria-expanded=false]')) return
  event.stopPropagation()
  target.closest('.el-select')!.parentElement!.dispatchEvent(new KeyboardEvent('keydown', event))
}

/** What the kit's controls need; the build imports them where a template names them. */
export function installKit(app: App) {
  guardPresses()
  guardTrees()
  for (const type of ['change', 'keydown']) window.addEventListener(type, guardRange, true)
  window.addEventListener('keydown', passOnEscape, true)
  // in this order: the date fields, loaded later, bring the first one too
  datesOfKit.extend(customParseFormat)
  datesOfKit.extend(readsWhatPeopleType)
  dayjs.locale('zh-cn') // weeks of the date pickers begin on Monday
  provideGlobalConfig({ locale: zhCn }, app, true)
  app.use(ElLoading)
}
