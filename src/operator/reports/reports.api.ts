import { openPlatform } from '@/common/apis'
import { anyTime } from '@/common/reports'
import { optionSource, type PageRequest } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { mapData, post } from '@/core/request'
import { settings } from '@/core/settings'
import { sentQuantum } from '../period/quantum'
import type { ProductRow, Sums } from './products'

/** What every report over all stores can be asked for. */
export const blankReport = () => ({
  /** In the names of stores and managers, and in the managers' phones. */
  keywords: '',
  period: anyTime(),
  /** A field with its direction: "turnoverTotal desc". */
  orderBy: '',
})
export type ReportQuery = ReturnType<typeof blankReport>

const request = <Query extends Pick<ReportQuery, 'period'>>(path: string, { period, ...query }: Query) =>
  post(`sorvane/dataReport/${path}`, { ...query, ...sentQuantum(period) })

interface Reply<Row> {
  content: Row[] | null
  /** The number of stores, by either name. */
  total?: number
  storeTotal?: number
}

const pageOf = <Row, Page extends Reply<Row>>(reply: (Page & Reply<Row>) | null) =>
  reply && { ...reply, content: reply.content ?? [], totalElements: reply.total ?? reply.storeTotal ?? 0 }

/** The page of a report, with its sums beside the rows. */
export async function loadReport<Row, Sums extends object = object>(path: string, query: ReportQuery & PageRequest) {
  const result = await openPlatform.send<(Reply<Row> & Sums) | null>(request(path, query))
  return mapData(result, pageOf)
}

/**
 * This one tells a refusal by leaving out the rows, and how many there are, whatever its code: the page keeps what it shows.
 */
export async function loadServiceReport(query: ReportQuery & PageRequest) {
  const path = 'findServiceReport'
  const result = await openPlatform.send<Reply<ServiceRow> | null>(request(path, query))
  const { content, storeTotal } = (result.ok && result.data) || {}
  if (result.ok && content === undefined && storeTotal === undefined) {
    if (result.msg) toast.error(result.msg)
    return { ok: false, why: 'refused', msg: result.msg } as const
  }
  return mapData(result, pageOf)
}

const allRows = { pageNumber: 1, pageSize: 300_000 }
/** The address of a report's spreadsheet. */
export const exportReport = async (path: string, query: ReportQuery) =>
  mapData(
    await openPlatform.send<{ uri: string }>(request(`${path}/download`, { ...query, ...allRows })),
    ({ uri }) => `${settings.openPlatformBaseUrl}sorvane/file/download/${uri}`,
  )

/** For those who look after the stores. */
export interface ServiceRow {
  id: number
  storeName: string
  clerkCount: number
  serviceName: string
  monthTurnover: number
  turnoverTotal: number
  erpOrderTotal: number
  sorvaneOrderTotal: number
  marketCount: number
}

/** For those who sell to them. */
export interface SaleRow {
  id: number
  storeName: string
  /** The manager. */
  name: string
  telephone: string
  sourceType: string
  marketUserName: string
  saleUserName: string
  registTime: string
  lastLoginTime: string
  clerkTotal: number
  shareTotal: number
  cluesTotal: number
  customerTotal: number
}

export interface SaleFigures {
  cluesANumber: number
  newStoreTotal: number
  growthRate: string | number
  /** Negative where there are fewer than the day before. */
  floatType: number
  saleChanceTotal: number
  labelATotal: { id: number; labelValue: string; total: number }[] | null
  storeReturnTotal: number
}

export interface PerformanceRow {
  id: number
  storeName: string
  /** 1: it has left since, and only its figures are there. */
  isClosed?: number
  serviceName: string
  performanceTotal: number
  handselMoney: number
  fillingMoney: number
  laterMoney: number
  /** Recharges of cards. */
  totalAmount: number
  balance: number
  sorvanePaidAmount: number
  payAmount: number
  activityCount: number
}

export const loadPerformance = (query: ReportQuery & PageRequest) =>
  loadReport<PerformanceRow, { sumData?: Sums | null }>('findServicePerformanceReport', query)
export const loadUsage = (path: string, query: ReportQuery & PageRequest) =>
  loadReport<ProductRow, { sumData?: Sums | null }>(path, query)

export const loadStoreCounts = () =>
  openPlatform.anyCode.get<{ storeTotal: number; myStoreTotal: number }>('sorvane/dataReport/findStoreCount')

export const staffIn = optionSource((departmentId: number) =>
  openPlatform.anyCode.get<{ id: number; name: string }[]>('sorvane/StoreClerk/selectAll', { departmentId }),
)
export const saleDepartments = optionSource(() =>
  openPlatform.anyCode.get<{ id: number; departmentName: string }[]>('sorvane/store/getSaleDepartmentList'),
)
