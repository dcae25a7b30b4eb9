import type { ColumnSet } from '../../common/area'
import { orderColumns } from '../../common/orders/columns'
import { states } from './states'

const own: ColumnSet = {
  overDay: { columnName: '停留天数', width: 100 },
  dueDate: { columnName: '应完成日期', width: 116, isSortable: 1 },
  overdue: { columnName: '逾期天数', width: 100 },
  warning: { columnName: '预警', width: 176 },
  serviceTypeName: { columnName: '服务名称', width: 110 },
  growNum: { columnName: '第几次拍摄', width: 112 },
  guidanceAssistant: { columnName: '引导师助理', width: 124 },
  selectStartDate: { columnName: '选片档期', width: 184 },
  lookRefinerStartDate: { columnName: '精修看版档期', width: 184 },
  lookDesignerStartDate: { columnName: '设计看版档期', width: 184 },
  predictBackTime: { columnName: '计划到店时间', width: 130 },
  predictTakedTime: { columnName: '计划取件时间', width: 160 },
}

const list = (codes: string) =>
  orderColumns(
    `orderNum customerName ${codes} growNum customerMobile serviceTypeName seryName arrears isUrgent clerkName
      openOrderTime channelName`.split(/\s+/),
    own,
  )

/** Whose round it is and whether it is late, then what matters in its state, then the rest of the order. */
const stateList = (codes: string) => list(`overdue warning ${codes} overDay dueDate`)

export const boardColumns = {
  28: stateList('photographerStartDate photographer dresser guidance marryDate'),
  29: stateList('photographerStartDate photographer dresser guidance'),
  31: stateList('beginnerStatus beginner beginnerDate selectStatus selectStartDate selectner photographerUploadDate'),
  32: stateList('refinerStatus refiner refinerDate lookRefinerStartDate selectFinishDate selectStatus beginnerStatus'),
  33: stateList('lookRefinerStatus lookRefiner lookRefinerStartDate refiner refinerUploadDate'),
  34: stateList('designerStatus designer designerDate lookDesignerStartDate refinerStatus lookRefinerStatus'),
  35: stateList(`lookRefinerStatus lookRefinerStartDate lookRefiner designerStatus lookDesignerStatus
    lookDesignerStartDate lookDesigner`),
  74: stateList('predictSendedTime refinerStatus designerStatus selectFinishDate sendedName'),
  75: stateList('predictSendedTime lookRefinerStatus designerStatus lookDesignerStatus sendedName'),
  36: stateList('sendedTime sendedName predictBackTime predictTakedTime'),
  37: stateList('backTime postTime predictTakedTime takedName'),
  38: stateList('backTime predictTakedTime takedName'),
  76: list('takedTime takedName sendedTime backTime'),
  /** Which states have a tab: the page matches them by their places. */
  48: Object.fromEntries(states.map(({ index, name }) => [`state${index}`, name])),
}
