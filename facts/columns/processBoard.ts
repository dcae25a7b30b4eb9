import type { ColumnSet } from './columnSet'
import { orderColumns } from './orders'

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

/** In the order of the states' tabs. */
export const boardTabs: Record<string, string> = {
  state1: '已订单未预约',
  state2: '已预约未拍摄',
  state3: '拍摄中',
  state4: '已拍摄未初修',
  state5: '已拍摄未选片',
  state6: '已初修未选片',
  state7: '选片中',
  state8: '已选片未精修',
  state9: '已选片未设计',
  state10: '已精修未精修看版',
  state11: '精修看版中',
  state12: '已精修看版未设计',
  state13: '已设计未设计看版',
  state14: '设计看版中',
  state15: '已选片未发厂家',
  state21: '已精修看版未发厂家',
  state16: '已设计看版未发厂家',
  state17: '已发厂家',
  state18: '厂家发出',
  state19: '部分完成',
  state20: '全部完成',
}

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
  48: boardTabs,
}
