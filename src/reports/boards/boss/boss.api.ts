import { storeApi } from '@/common/apis'
import { mapData, withLists } from '@/core/request'
import { sentDates, type BoardQuery } from '../boardQuery'

/** The groups of figures, by the service's names for them. */
export const figureGroups = {
  reportCustomerData: '客资数据',
  reportAdvancesMoney: '预收数据',
  reportPerformance: '业绩数据',
}
export type FigureGroup = keyof typeof figureGroups

export interface Figure {
  code: string
  name: string
  value: number
  unit: string
}
export type BossFigures = Record<FigureGroup, Figure[]>

/** A figure that the board can show. */
interface FigureChoice {
  code: string
  name: string
  /** 1 shown, 0 hidden. */
  status: number
}
export type ReportMode = Record<FigureGroup, FigureChoice[]>

export interface StaffFigures {
  clerkId: number
  clerkName: string
  departmentName: string
  customerNum: number
  validCustomerNum: number
  arrivalCustomerNum: number
  orderCustomerNum: number
  orderNum: number
  achievementAmount: number
}

const path = 'sorvane/dataReport'

export const loadFigures = ({ channelIds, ...query }: BoardQuery) =>
  storeApi.post<BossFigures | null>(
    `${path}/v1/getNumData`,
    {
      employeeId: '',
      ...sentDates({ channelIds, ...query }),
      channelIds,
    },
    { fields: { value: 'number', unit: 'text' } },
  )

export const loadReportMode = async () =>
  withLists(await storeApi.get<ReportMode | null>(`${path}/getReportMode`), ...Object.keys(figureGroups))
export const saveReportMode = (mode: ReportMode) =>
  storeApi.post(`${path}/editReportMode`, mode, { okText: '设置成功' })

export const loadStaffFigures = async (query: BoardQuery, clerkIds: number[]) =>
  mapData(
    await storeApi.post<{ resultList: StaffFigures[] | null } | null>(
      `${path}/getManageData`,
      {
        employeeId: '',
        ...sentDates(query),
        clerkIds,
      },
      { fields: { orderNum: 'number' } },
    ),
    (data) => data?.resultList,
  )
