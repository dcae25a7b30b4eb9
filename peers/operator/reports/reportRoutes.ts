import { storeReportPages } from '../../common/callers'
import type { Store } from '../../common/organisation/records'
import { keepSheet } from '../../common/sheets'
import { periodOf, type Period } from '../../figures/query'
import { downloadOf } from '../../files/storedFile'
import { today } from '../../kernel/days'
import { ok, route, type Call } from '../../kernel/endpoint'
import type { Studio } from '../../kernel/records'
import { franchiseStoresIn } from '../stores/franchiseStores'
import { findStores, reportPage, storeFacts } from './reportRows'
import { addUp } from './storeFigures'

const path = 'sorvane/dataReport'
type Facts = ReturnType<typeof storeFacts>

export interface Report<Figures> {
  list: string
  name: string
  figuresOf: (studio: Studio, store: Readonly<Store>, period: Period) => Figures
  row: (figures: Figures) => object
  sums: (total: Figures, all: readonly Figures[]) => Record<string, number>
  /** Of its spreadsheet, by field. */
  columns: Partial<Record<keyof Facts | (string & {}), string>>
}

/** A report of all stores, with its sums and as a spreadsheet. */
export function reportRoutes<Figures extends Record<string, number>>(report: Report<Figures>) {
  const { list, name, figuresOf, row, sums, columns } = report
  function find(call: Call) {
    const period = periodOf(call.body)
    const found = findStores(call, franchiseStoresIn(call, period)).map((store) => ({
      store,
      figures: figuresOf(call, store, period),
    }))
    const page = reportPage(call, found, ({ store, figures }) => ({ ...storeFacts(call, store), ...row(figures) }))
    const all = found.map(({ figures }) => figures)
    return { ...page, sumData: all.length ? sums(addUp(all), all) : {} }
  }
  return [
    route('post', `${path}/${list}`, storeReportPages, (call) => ok(find(call))),
    route('post', `${path}/${list}/download`, storeReportPages, async (call) => {
      const sheet = Object.entries(columns).map(([field, label = '']) => ({ field, label }))
      const address = await keepSheet(call, `${name}_${today()}`, sheet, find(call).content)
      return ok({ uri: address.split('/').slice(-2).join('/') })
    }),
  ]
}

/** A browser fetches a report's spreadsheet by its address alone, which nobody can guess. */
export const sheetEndpoint = route('get', 'sorvane/file/download/:name/:savedAs', 'open', ({ services, params }) =>
  downloadOf(services, params.name!, params.savedAs!),
)
