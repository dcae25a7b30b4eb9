import { codeTable, type CodeOf, type Page, type PageRequest } from '@/core/blocks'
import type { SortOrder } from '@/core/grid'
import { omit } from '@/core/helpers/omit'
import type { CallResult } from '@/core/request'

// What an api file would hold, with a service that lives in the page.

export const shootingStates = codeTable([
  { code: '0', text: '未拍摄', color: 'warning' },
  { code: '2', text: '拍摄中', color: 'primary' },
  { code: '1', text: '已拍摄', color: 'success' },
])
export const orderSources = codeTable([
  { code: '1', text: 'Sorvane门店' },
  { code: '2', text: 'PC录单' },
  { code: '3', text: 'APP录单' },
])

export interface Shooting {
  id: number
  orderNum: string
  customerName: string
  customerMobile: string
  seryName: string
  seryPrice: number
  orderSource: CodeOf<typeof orderSources>
  openOrderTime: string
  photographer: string
  photographerStatus: CodeOf<typeof shootingStates>
}

export interface ShootingQuery {
  status: Shooting['photographerStatus'] | ''
  keyword: string
  startTime: string
  endTime: string
  lowPrice: string
  highPrice: string
  customerName: string
  orderSources: Shooting['orderSource'][]
  seryName: string
  sort: SortOrder
}

export const packageNames = ['周岁纪念套系', '全家福套系']
const customerNames = ['王雨晴', '李思远', '赵梓萱', '陈嘉怡', '周子墨']
const photographers = ['何嘉树', '唐一鸣', '罗子轩']
const all = Array.from({ length: 438 }, (_, index): Shooting => ({
  id: index + 1,
  orderNum: `SO2026${String(index + 1).padStart(6, '0')}`,
  customerName: customerNames[index % 5]!,
  customerMobile: `139${10_000_000 + index * 7919}`,
  seryName: packageNames[index % 2]!,
  seryPrice: 1299 + (index % 9) * 500,
  orderSource: orderSources.entries[index % 3]!.code,
  openOrderTime: `2026-06-${String((index % 28) + 1).padStart(2, '0')} 10:00`,
  photographer: photographers[index % 3]!,
  photographerStatus: shootingStates.entries[(index % 7) % 3]!.code,
}))

const found = (query: Omit<ShootingQuery, 'sort'>) =>
  all.filter(
    (row) =>
      (!query.status || row.photographerStatus === query.status) &&
      (row.orderNum + row.customerName + row.customerMobile).includes(query.keyword) &&
      row.openOrderTime >= query.startTime &&
      row.openOrderTime.slice(0, 10) <= (query.endTime || '9') &&
      row.seryPrice >= Number(query.lowPrice) &&
      row.seryPrice <= Number(query.highPrice || Infinity) &&
      row.customerName.includes(query.customerName) &&
      row.seryName.includes(query.seryName) &&
      (!query.orderSources.length || query.orderSources.includes(row.orderSource)),
  )

async function answer<Data>(data: Data): Promise<CallResult<Data>> {
  await new Promise((answered) => setTimeout(answered, 100))
  return { ok: true, msg: '', data }
}

export function loadShootings({ pageNumber, pageSize, ...query }: ShootingQuery & PageRequest) {
  const rows = found(query)
  for (const { property, direction } of query.sort) {
    const valueOf = (row: Shooting) => String(row[property as keyof Shooting])
    rows.sort((a, b) => valueOf(a).localeCompare(valueOf(b)) * (direction === 'asc' ? 1 : -1))
  }
  return answer<Page<Shooting> & { totalPrice: number }>({
    content: rows.slice((pageNumber - 1) * pageSize, pageNumber * pageSize),
    totalElements: rows.length,
    totalPrice: rows.reduce((sum, { seryPrice }) => sum + seryPrice, 0),
  })
}

export const tabs = [{ value: '' as const, label: '全部' }, ...shootingStates.options]
export const countShootings = (query: ShootingQuery) =>
  answer(Object.fromEntries(tabs.map(({ value }) => [value, found({ ...omit(query, 'sort'), status: value }).length])))
