import { computed, shallowRef } from 'vue'
import { erpColumns } from '@/common/columns'
import {
  amountFields,
  columnRoles,
  handOver,
  serviceKinds,
  useHandOver,
  useOrderStatuses,
  yesOrNo,
} from '@/common/order-lists'
import { factoryText, productStates } from '@/common/product-progress'
import { loadFactories } from '@/common/products'
import { groupStaffFilter, staffByPost } from '@/common/staff'
import { choicesOf, exportList, useList, usePagedList, useRecord } from '@/core/blocks'
import { toast } from '@/core/feedback'
import {
  amountColumn,
  countColumn,
  tagColumn,
  tickColumn,
  useGridColumns,
  type ColumnKinds,
  type ColumnKeeper,
  type CustomColumn,
  type HeaderFilter,
} from '@/core/grid'
import { today } from '@/core/helpers/dates'
import { isEqual } from '@/core/helpers/isEqual'
import { omit } from '@/core/helpers/omit'
import { mapData } from '@/core/request'
import { isDenied } from '@/core/session'
import { limits } from '@facts/limits'
import {
  blankProductQuery,
  columnTypes,
  countProducts,
  loadAllProductRows,
  loadProductRows,
  withBlankFlag,
  type ProductQuery,
  type ProductRow,
} from './pickup.api'
import { pickupCells } from './pickupCells'

/** Only some services know a right to see purchase prices; the others show them to everybody. */
export const seesCosts = () => !isDenied('pickUp_purchasePrice')
/** Amounts go into a spreadsheet as numbers. */
const amounts: string[] = [...amountFields, 'productPrice', 'purchasePrice']

const kinds = {
  ...pickupCells,
  productName: { align: 'left' },
  productStatus: tagColumn(productStates),
  factoryName: { formatter: ({ row }) => factoryText(row) },
  productNum: countColumn,
  productPrice: amountColumn,
  purchasePrice: amountColumn,
} as ColumnKinds<ProductRow>

/** What somebody may not see stays among their columns: it is there again as soon as they may. */
function permittedColumns(): ColumnKeeper {
  let withheld: CustomColumn[] = []
  return {
    load: async (columnType) =>
      mapData(await erpColumns.load(columnType), (columns) => {
        const isWithheld = ({ columnCode }: CustomColumn) => columnCode === 'purchasePrice' && !seesCosts()
        withheld = (columns ?? []).filter(isWithheld)
        return (columns ?? []).filter((column) => !isWithheld(column))
      }),
    save: (columnType, columns) => erpColumns.save(columnType, [...columns, ...withheld]),
  }
}

const staffFilter = (role: number): HeaderFilter<ProductQuery> => ({
  ...groupStaffFilter(),
  field: (clerkIds) => ({ clerkType: clerkIds.length ? role : '', clerkIds }),
})

/** The list with a row for each product. */
export function useProductTab(when: () => boolean) {
  const crew = useRecord(staffByPost)
  const dressers = computed(() => choicesOf(crew.value?.dresserUsers, 'name', 'clerkId'))
  const guides = computed(() => choicesOf(crew.value?.guidanceUsers, 'name', 'clerkId'))
  const asSent = (query: ProductQuery) => ({
    ...withBlankFlag(query, blankProductQuery()),
    dresser: dressers.value.find(({ value }) => value === query.dresserId)?.label,
    guidance: guides.value.find(({ value }) => value === query.guidanceId)?.label,
  })

  const list = usePagedList({
    load: (query: ProductQuery) => loadProductRows(asSent(query)),
    defaults: blankProductQuery,
    figures: { counts: (query: ProductQuery) => countProducts(asSent(query)) },
    when,
  })

  /** What its exports take. */
  const exported = computed(() => ({
    async asked() {
      const query = await list.asked()
      return query && asSent(query)
    },
    total: list.total,
    page: list.page,
    size: list.size,
  }))

  const factories = useList(loadFactories)
  const sender = staffFilter(columnRoles.sendedName)
  const taker = staffFilter(columnRoles.takedName)
  const columns = useGridColumns<ProductRow, ProductQuery>({
    list,
    columnType: columnTypes.products,
    service: permittedColumns(),
    first: [tickColumn],
    kinds,
    filters: {
      factoryName: { options: () => choicesOf(factories.rows, 'factoryName', 'id'), single: true, field: 'factoryId' },
      orderStatus: { options: useOrderStatuses(), field: 'statuss' },
      orderType: { options: serviceKinds.options, field: 'orderTypes' },
      isUrgent: { options: yesOrNo.options, single: true, field: 'isUrgent' },
      sendedName: sender,
      sendedName2: sender,
      takedName: taker,
      takedName2: taker,
    },
  })

  /** Writes the grid's own columns into a file, at once. */
  async function exportShown() {
    const worded = columns.columns.flatMap(({ field, formatter }) =>
      field && formatter && !amounts.includes(field)
        ? [[field, (row: object) => formatter({ row: row as ProductRow, cellValue: row[field as never] })] as const]
        : [],
    )
    const note = toast.info('正在导出列表，请稍等...', { duration: 0 })
    await exportList({
      kind: 'rows',
      fileName: `发片取件产品列表_${today()}.xlsx`,
      list,
      most: limits.exportedProducts,
      send: (query) => loadAllProductRows(asSent(query)),
      columns: [...columns.columns],
      cells: Object.fromEntries(worded),
      without: ['reworkImgUrl'],
    }).finally(() => note.close())
  }

  const takeHandOver = useHandOver()
  const conditionsOf = (query: ProductQuery) => omit(query, 'queryParams', 'sort')

  return {
    list,
    exported,
    columns,
    ticked: shallowRef<ProductRow[]>([]),
    dressers,
    guides,
    exportShown,
    search() {
      handOver(list.query.queryParams)
      return list.search()
    },
    reset() {
      handOver('')
      return list.reset()
    },
    /** A list that nobody has narrowed follows the order that was handed over. */
    showAgain() {
      const isNarrowed = !isEqual(conditionsOf(list.query), conditionsOf(blankProductQuery()))
      if (!isNarrowed && takeHandOver(list)) return list.reload()
    },
  }
}
