import type { ColumnSet, ListColumns } from './columnSet'
import { orderColumns } from './orders'

const codes = (text: string) => text.trim().split(/\s+/)

/** What the boards have beside the columns of all lists of orders, or name otherwise. */
const own: ColumnSet = {
  scenicName: { columnName: '景点', width: 120 },
  studioName: '影棚',
  pushYunStatus: { columnName: '云端状态', width: 116 },
  photoSchemeStatus: { columnName: '拍摄方案状态', width: 144 },
  guidanceAssistant: { columnName: '引导师助理', width: 124 },
  isUseSchedule: { columnName: '占用档期', width: 100 },
  marryDate: '婚期',
  customerName: { columnName: '客户姓名', width: 104 },
  customerMobile: { columnName: '客户电话', width: 124 },
  photographerStatus: { columnName: '拍摄状态', width: 116 },
  orderSource: { columnName: '订单来源', width: 120 },
  lookRefinerStatus: { columnName: '精修看版状态', width: 144 },
  lookDesignerStatus: { columnName: '设计看版状态', width: 144 },
  customerLookRefinerStatus: { columnName: '顾客精修看版', width: 130 },
  customerLookDesignerStatus: { columnName: '顾客设计看版', width: 130 },
}

const offered = codes(`orderNum growNum orderStatus openOrderTime orderSource channelName clerkName developer
  customerBirthday spouseName spouseMobile spouseBirthday relaName birthDay address serviceTypeName orderType seryName
  seryPrice received arrears clothNum isUrgent urgentDate photographer photoAssistant dresser dresserAssistant guidance
  mvStatus beginnerStatus beginner selectStatus selectner refinerStatus refiner lookRefinerStatus lookRefiner
  designerStatus designer lookDesignerStatus lookDesigner sendedName takedName`)

const set = (shown: string, more: ColumnSet = {}) => orderColumns(codes(shown), { ...own, ...more }, offered)

const homeVisits = { teamName: '上门团队', address: { columnName: '上门地址', width: 200 } }
const services = {
  serviceName: { columnName: '服务内容', width: 150 },
  serviceStatus: { columnName: '服务状态', width: 116 },
  serviceClerkName: '服务人员',
  serviceBeginTime: { columnName: '服务开始时间', width: 144 },
  serviceEndTime: { columnName: '服务结束时间', width: 144 },
}
const rest = 'seryName arrears orderNum orderStatus clerkName'

/** The day lists by `columnType`: home visits, shootings, selections, design looks, pickups, services, fine looks. */
export const guestColumns: Record<string, ListColumns> = {
  14: set(`customerName customerMobile photographerStatus teamName address photographer relaName ${rest}`, homeVisits),
  15: set(
    `customerName photographerStatus photographer dresser scenicName customerMobile relaName guidance clothNum ${rest}
     isUseSchedule forbiddenReason`,
    { forbiddenReason: { columnName: '禁用原因', width: 260 } },
  ),
  16: set(`customerName selectStatus selectner customerMobile relaName beginnerStatus photographer ${rest}`),
  17: set(`customerName lookDesignerStatus lookDesigner customerMobile designer customerLookDesignerStatus ${rest}`),
  18: set(`bookingPickUp customerName customerMobile takedName relaName backTime takedTime ${rest}`, {
    backTime: { columnName: '到店时间', width: 160 },
    takedTime: { columnName: '取件完成时间', width: 160 },
  }),
  19: set(
    'serviceBeginTime customerName serviceName serviceStatus serviceClerkName arrears customerMobile serviceEndTime orderNum clerkName',
    services,
  ),
  27: set(`customerName lookRefinerStatus lookRefiner customerMobile refiner customerLookRefinerStatus ${rest}`),
}

const onPaper = 'customerName customerMobile seryName'

/** The same kinds on the day sheet. */
export const sheetColumns: Record<string, ListColumns> = {
  20: set(`${onPaper} teamName address photographer`, homeVisits),
  21: set(`${onPaper} scenicName clothNum photographer dresser`),
  22: set(`${onPaper} selectner arrears`),
  23: set(`${onPaper} lookDesigner designer`),
  24: set(`${onPaper} takedName arrears`),
  25: set('serviceEndTime customerName customerMobile serviceName serviceClerkName serviceStatus', services),
  68: set(`${onPaper} lookRefiner refiner`),
}
