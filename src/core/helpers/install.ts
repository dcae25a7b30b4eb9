import type { App } from 'vue'
import { bus } from '../bus'
import { installDirectives } from '../directives'
import { saveAsPdf } from '../printing/pdf'
import { $print } from '../printing/print'
import { $http } from '../request/marketingClient'
import { isAuth } from '../session'
import { randomFileName } from '../uploads/uploadName'
import { hasAbilityToChoosePastDates, formatTime, mergeDatePickerShortcuts } from './dates'
import { downContainer } from './downloads'
import { isEqual } from './isEqual'
import {
  $math,
  cleanNumberText,
  groupThousands,
  onFormatBlur,
  onFormatInput,
  onFormatTableBlur,
  onFormatTableInput,
} from './numbers'
import { allColumnList0, allColumnList1, showColumnList0, showColumnList1 } from '@/common/order-lists/stageColumns'
import { $addStorageEvent } from './storageEvent'
import {
  birthDayFilter,
  dateFormatter,
  dateFormatter1,
  filterTableByProp,
  getTableHeight,
  sortByDate,
  tableHeight,
} from './tables'
import { withoutMarks, withoutMarksButPoint, validphone } from './texts'

/** What every template can use without an import. */
const helpers = {
  $addStorageEvent,
  $bus: bus,
  $http,
  $math,
  $print,
  saveAsPdf,
  allColumnList0,
  allColumnList1,
  birthDayFilter,
  dateFormatter,
  dateFormatter1,
  downContainer,
  filterTableByProp,
  cleanNumberText,
  formatTime,
  getTableHeight,
  randomFileName,
  hasAbilityToChoosePastDates,
  isAuth,
  isEqual,
  mergeDatePickerShortcuts,
  groupThousands,
  onFormatBlur,
  onFormatInput,
  onFormatTableBlur,
  onFormatTableInput,
  showColumnList0,
  showColumnList1,
  sortByDate,
  tableHeight,
  withoutMarks,
  withoutMarksButPoint,
  validphone,
}
type Helpers = typeof helpers

declare module 'vue' {
  interface ComponentCustomProperties extends Helpers {}
}

export function installHelpers(app: App) {
  Object.assign(app.config.globalProperties, helpers)
  installDirectives(app)
}
