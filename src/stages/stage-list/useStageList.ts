import { shallowRef, type Ref } from 'vue'
import { productionStates, useOrderList, useShownWithGroup, type OrderPage } from '@/common/order-lists'
import { useShown, type List } from '@/core/blocks'
import { tickColumn, type ColumnKinds } from '@/core/grid'
import { formatDate, momentPattern } from '@/core/helpers/dates'
import type { KnownRight } from '@facts/rights'
import type { Stage, StageRow } from '../stages'
import { stageCells, stageFilters, stageSearch } from './stageColumns'
import { useSearchHandOver } from './useSearchHandOver'

interface OwnParts<Row> {
  /** Beside or in place of the usual cells. */
  kinds?: NoInfer<ColumnKinds<Row>>
}

/** What the actions of a stage's rows need of its list. */
export interface StageScreen<Of extends Stage = Stage> {
  stage: Of
  list: Pick<List<StageRow>, 'reload' | 'refresh' | 'failed'> & { readonly rows: readonly StageRow[] }
  can: (flag: KnownRight) => boolean
}

/**
 * The list of a production stage. It loads at every showing; `list.refresh()` does so without a mask.
 *
 *     const screen = useStageList(stages.design)
 *     const { remarks, reshoot } = useRowActions(screen)
 *     const actions = [...usePhotoActions(screen), remarks, reshoot]
 *
 *     <StageList :screen :actions><template #batch="{ rows }">…</template></StageList>
 */
export function useStageList<Of extends Stage = Stage, Row extends StageRow = StageRow>(
  stage: Of,
  { kinds }: OwnParts<Row> = {},
) {
  const now = (): string => formatDate((list.reply as OrderPage | undefined)?.nowDate || Date.now(), momentPattern)
  const orders = useOrderList<Row, ReturnType<typeof stageSearch>>({
    ...stage.search,
    ownStatus: stage.status,
    states: productionStates,
    ownSearch: stageSearch,
    first: [{ ...tickColumn, fixed: 'left' }],
    kinds: { ...stageCells(stage, now), ...kinds } as ColumnKinds<Row>,
    filters: stageFilters as object,
  })
  const { list } = orders
  const { can } = stage.isOfGroup ? useShownWithGroup(orders) : useShown(orders.showAgain)
  useSearchHandOver(list)

  const chooseTodo = (needDeal: number | null) =>
    stage.plansWork ? orders.startWith({ needDeal }) : orders.chooseTodo(needDeal)

  return { ...orders, stage, can, chooseTodo, ticked: shallowRef([]) as Ref<Row[]> }
}
