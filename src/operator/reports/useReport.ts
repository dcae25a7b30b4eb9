import { useRouter } from 'vue-router'
import { useAnswer, usePagedList, type Page, type PagedList, type PageRequest } from '@/core/blocks'
import { useHeaderFilters, type GridColumn, type Sorting } from '@/core/grid'
import type { CallResult } from '@/core/request'
import type { FollowUpKind } from './follow-up/followUp.api'
import { blankReport, type ReportQuery } from './reports.api'

interface ReportOptions<Reply, Query, Figures> {
  load: (query: ReportQuery & Query & PageRequest) => Promise<CallResult<Reply | null>>
  /** What it can be asked for beside the usual. */
  more?: () => Query
  about?: (query: ReportQuery & Query) => unknown
  figures?: { [Name in keyof Figures]: () => Promise<CallResult<Figures[Name]>> }
}

/**
 * A report over all stores, for a `<ReportPage>`. A reset clears the keyword alone. What the stores have taken in meanwhile
 * shows when the page does.
 */
export function useReport<Reply extends Page<object>, Query extends object = object, Figures = object>({
  load,
  more = () => ({}) as Query,
  about,
  figures,
}: ReportOptions<Reply, Query, Figures>): PagedList<Reply['content'][number], ReportQuery & Query, Figures, Reply> {
  const defaults = (): ReportQuery & Query => ({ ...blankReport(), ...more() })
  const kept = Object.keys(defaults()).filter((field) => field !== 'keywords') as (keyof (ReportQuery & Query))[]
  const list = usePagedList<Reply, ReportQuery & Query, Figures>({
    load,
    defaults,
    about,
    figures,
    keptOnReset: kept,
  })
  return list
}

/** Headings by which the service sorts a report. */
export const useSortedColumns = <Row extends object, Extra extends string = 'actions'>(
  list: Pick<PagedList<Row, ReportQuery>, 'rows' | 'query' | 'defaults' | 'search' | 'reload'>,
  columns: () => readonly GridColumn<Row, Extra>[],
) =>
  useHeaderFilters<Row, ReportQuery, Extra>({
    list,
    columns,
    sort: (by: Sorting | undefined) => ({ orderBy: by ? `${by.field} ${by.order}` : '' }),
  })

interface Store {
  id: number
  storeName: string
}

/** What a row of a report leads to. */
export function useStoreLinks(reload?: () => unknown) {
  const router = useRouter()
  const openFollowUp = useAnswer(() => import('./follow-up/StoreFollowUp.vue'))
  return {
    openData: ({ id, storeName }: Store) =>
      router.push({ path: '/saleAnalysisDetail', query: { id, name: storeName } }),
    async followUp(store: Store, kind: FollowUpKind) {
      if (await openFollowUp({ store, kind })) await reload?.()
    },
  }
}
