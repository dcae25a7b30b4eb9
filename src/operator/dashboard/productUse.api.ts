import { storeApi } from '@/common/apis'
import { mapData, post } from '@/core/request'
import type { DashboardFigure } from '../reports/products'

/** A figure has a field of its own in every reply. */
type FigureRow<Fields> = Fields & Record<string, unknown>

export interface BestStore {
  logo: string
  storeName: string
  managerName: string
}

/** Of all stores together: through today, or day by day. */
export async function loadTrend({ path, todayPath = path, field }: DashboardFigure, days: number) {
  const request =
    days === 1 ? post(`${todayPath}/listByTimeSlot`, { day: '' }) : post(`${path}/listByRecentDays`, { days })
  const result = await storeApi.send<FigureRow<{ period: string }>[] | null>(request)
  return mapData(result, (rows) =>
    rows?.map((row) => ({ period: row.period, value: Number(row[field] ?? Number.NaN) })),
  )
}

export async function loadBestStores({ path, best }: DashboardFigure) {
  const result = await storeApi.post<FigureRow<BestStore>[] | null>(`${path}/rank/list`, { size: 5, page: 1 })
  return mapData(result, (rows) => rows?.map((row) => ({ ...row, value: row[best.field] })))
}
