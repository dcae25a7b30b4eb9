import dayjs from 'dayjs'
import 'dayjs/locale/zh-cn'
import { ElLoading, ElTag, provideGlobalConfig } from 'element-plus'
import zhCn from 'element-plus/es/locale/lang/zh-cn'
import type { App, ComponentPublicInstance } from 'vue'
import { guardClicks } from './fields/wholeText'
import { guardHeldForms } from './heldForms'
import { guardPresses } from './presses'
import { guardTrees } from './treeKeys'

/** After a Tab to the other end of a range, the kit would close its panel at the first click into it. */
function guardRange(event: KeyboardEvent) {
  if (event.key !== 'Tab' || !(event.target instanceof Element)) return
  if (event.target.matches('.el-range-input:first-of-type')) event.stopPropagation()
}

/** Esc closes the list of a select. Once that is closed, it is for the dialog around it, which the kit wouldn't let know. */
function passOnEscape(event: KeyboardEvent) {
  const { key, target } = event
  if (key !== 'Escape' || !(target instanceof HTMLInputElement) || target.value) return
  if (!target.matches('.el-select [aria-expanded=false]')) return
  event.stopPropagation()
  target.closest('.el-select')!.parentElement!.dispatchEvent(new KeyboardEvent('keydown', event))
}

/** Where Enter saves a form, it does so from a switch, too. The kit would turn that first, and its opposite would be saved. */
function keepSwitch(event: KeyboardEvent) {
  if (event.key !== 'Enter' || !(event.target instanceof Element)) return
  if (event.target.matches('form:not([role=search]):has([type=submit]) .el-switch__input')) event.stopPropagation()
}

/** Tab leads to the field, not to what takes away each of its choices before it. */
function skipClosing(this: ComponentPublicInstance) {
  const tag = this.$el as Element
  if (tag.closest('.el-select, .el-cascader')) tag.querySelector('.el-tag__close')?.setAttribute('tabindex', '-1')
}

/** What the kit's controls need; the build imports them where a template names them. */
export function installKit(app: App) {
  guardPresses()
  guardHeldForms()
  guardTrees()
  guardClicks()
  window.addEventListener('keydown', guardRange, true)
  window.addEventListener('keydown', passOnEscape, true)
  window.addEventListener('keydown', keepSwitch, true)
  Object.assign(ElTag, { mounted: skipClosing, updated: skipClosing })
  dayjs.locale('zh-cn') // weeks of the date pickers begin on Monday
  provideGlobalConfig({ locale: zhCn }, app, true)
  app.use(ElLoading)
}
