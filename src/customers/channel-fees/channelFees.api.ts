import dayjs from 'dayjs'
import { crmApi } from '@/common/apis'
import type { ChannelNode } from '@/common/channels'
import { formatDate } from '@/core/helpers/dates'
import { omit } from '@/core/helpers/omit'
import { mapData } from '@/core/request'

export interface FeeQuery {
  storeId: number
  /** The first moment of the month. */
  startTime: string
  channelIdList: number[]
}

type Fee = number | string | null

export interface FeeRow {
  channelId: number
  channelName: string
  /** From the first day of the month. */
  days: Fee[]
}

interface RowSetting {
  rowId: number
  isVisible: number
}

/** After id, name and total come the days, under names that are the service's own. */
type SentRow = Pick<FeeRow, 'channelId' | 'channelName'> & { isVisible?: number }
const fieldsBeforeDays = 3

/** Rows may leave out the days without a fee. One that has them all names them by their order, or else their numbers do. */
function dayFieldsOf(rows: SentRow[], count: number): string[] {
  const end = fieldsBeforeDays + count
  const whole = rows.map((row) => Object.keys(omit(row, 'isVisible'))).find(({ length }) => length >= end)
  if (whole) return whole.slice(fieldsBeforeDays, end)
  const fields = rows.flatMap((row) => Object.keys(row))
  const isOf = (day: number) => (field: string) => Number(/\d+$/.exec(field)?.[0]) === day
  return Array.from({ length: count }, (_, index) => fields.find(isOf(index + 1)) ?? '')
}

export const dayCountOf = ({ startTime }: FeeQuery) => dayjs(startTime).daysInMonth()

const bodyOf = ({ storeId, startTime, channelIdList }: FeeQuery, monthPattern = 'MM') => ({
  storeId,
  year: formatDate(startTime, 'YYYY'),
  month: formatDate(startTime, monthPattern),
  startTime,
  channelIdList,
})

export const loadChannels = async (storeId: number) =>
  mapData(
    await crmApi.anyCode.get<{ channelList: ChannelNode[] | null }>('/analyse/search/param', { storeId }),
    (data) => data?.channelList,
  )

export const loadRowSettings = () => crmApi.anyCode.get<RowSetting[] | null>('/channel/fee/row/list')

export const saveRowSettings = (rowList: (ChannelNode & RowSetting)[]) =>
  crmApi.post('/channel/fee/row/save', { rowList })

/** The rows that the user wants to see. */
export async function loadFees(query: FeeQuery) {
  const [fees, settings] = await Promise.all([
    crmApi.post<SentRow[] | null>('/channel/fee/list', bodyOf(query)),
    loadRowSettings(),
  ])
  const isShown = ({ channelId, isVisible }: SentRow) =>
    Number(
      ((settings.ok && settings.data) || []).find(({ rowId }) => rowId === channelId)?.isVisible ?? isVisible ?? 1,
    ) === 1
  return mapData(fees, (rows) => {
    const days = dayFieldsOf(rows ?? [], dayCountOf(query))
    return rows?.filter(isShown).map((row): FeeRow => ({
      channelId: row.channelId,
      channelName: row.channelName,
      days: days.map((day) => (row as unknown as Record<string, Fee | undefined>)[day] ?? null),
    }))
  })
}

/** A day without a fee costs 0: an empty text wouldn't be sent, and the fee might stay. */
export const saveFee = (query: FeeQuery, channelId: number, day: number, fee: string) =>
  crmApi.post('/channel/fee/save', { ...bodyOf(query, 'M'), channelFee: fee || '0', day, channelId }, { quiet: true })

export const exportFees = (query: FeeQuery) =>
  crmApi.post<Blob>('/channel/fee/list/export', bodyOf(query), { responseType: 'blob' })
