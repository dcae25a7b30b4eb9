import type { ColumnSet, StoreKind } from './columnSet'

export const moment = (columnName: string) => ({ columnName, width: 160, isSortable: 1 })

/** Every column that a list of rounds can show. */
const catalogue = {
  orderNum: { columnName: '订单号', width: 140, isSortable: 1 },
  openOrderTime: moment('开单时间'),
  orderSource: '订单来源',
  channelName: '客户渠道',
  clerkName: { columnName: '接单人', width: 120 },
  createrName: '录单人',
  developer: '开发人',
  customerName: { columnName: '客户1姓名', width: 100 },
  customerMobile: { columnName: '客户1电话', width: 124 },
  customerBirthday: '客户1生日',
  spouseName: '客户2姓名',
  spouseMobile: { columnName: '客户2电话', width: 124 },
  spouseBirthday: '客户2生日',
  relaName: { columnName: '宝宝姓名', width: 104 },
  birthDay: { columnName: '预产期/出生日期', width: 140 },
  motherBirthday: '客户生日',
  marryDateSolar: '婚期',
  marryDate: { columnName: '生日/预产期/婚期', width: 240 },
  address: { columnName: '地址', width: 180 },
  promoterName: '介绍人',
  promoterMobile: { columnName: '介绍人电话', width: 130 },
  orderType: '服务类型',
  serviceTypeName: '服务名称',
  businessName: '业务类型',
  seryName: { columnName: '套系名称', width: 150 },
  seryLabel: '套系标签',
  seryPrice: '套系价格',
  receivables: '应付总额',
  beforeReceivables: '前期应付',
  afterReceivables: '后期应付',
  received: '已付总额',
  beforeRreceived: '前期已付',
  afterRreceived: '后期已付',
  arrears: { columnName: '欠款总额', isSortable: 1 },
  beforeArrears: '前期欠款',
  afterArrears: '后期欠款',
  discountAmount: '优惠金额',
  beforeAuditPassAmount: '前期审核通过',
  beforeAuditFailAmount: { columnName: '前期审核未通过', width: 124 },
  afterAuditPassAmount: '后期审核通过',
  afterAuditFailAmount: { columnName: '后期审核未通过', width: 124 },
  totalAuditPassAmount: '审核通过总额',
  growNum: { columnName: '第几次拍摄', width: 96 },
  orderStatus: { columnName: '订单状态', width: 160 },
  isUrgent: '是否加急',
  urgentDate: '加急日期',
  originalPhotoNum: '拍照张数',
  refinedNum: '精修张数',
  clothNum: '服装套数',
  photographerStartDate: { columnName: '拍摄档期', width: 184 },
  photographerDate: moment('拍摄时间'),
  photographerUploadDate: moment('拍摄完成时间'),
  photographerStatus: '拍摄状态',
  photographer: '摄影师',
  photoAssistant: { columnName: '摄影师助理', width: 124 },
  dresser: '化妆师',
  dresserAssistant: { columnName: '化妆师助理', width: 124 },
  guidance: '引导师',
  mvStatus: 'MV状态',
  beginnerDate: moment('初修时间'),
  beginnerUploadDate: moment('初修完成时间'),
  beginnerStatus: { columnName: '初修状态', width: 124 },
  beginner: '初修师',
  selectDate: moment('选片时间'),
  selectFinishDate: moment('选片完成时间'),
  selectStatus: { columnName: '选片状态', width: 124 },
  selectner: '选片师',
  refinerDate: moment('精修时间'),
  refinerUploadDate: moment('精修完成时间'),
  refinerStatus: '精修状态',
  refiner: '精修师',
  lookRefinerStatus: { columnName: '精修看版状态', width: 130 },
  lookRefiner: { columnName: '精修看版师', width: 124 },
  designerDate: moment('设计时间'),
  designerUploadDate: moment('设计完成时间'),
  designerStatus: '设计状态',
  designer: '设计师',
  designerCount: '设计P数',
  lookDesignerStatus: { columnName: '设计看版状态', width: 130 },
  lookDesigner: { columnName: '设计看版师', width: 124 },
  predictSendedTime: moment('计划发出时间'),
  sendedTime: moment('实际发出时间'),
  sendedName: '发出人',
  backTime: moment('到店时间'),
  postTime: moment('邮寄时间'),
  bookingPickUp: moment('预约取件时间'),
  takedTime: moment('取件完成时间'),
  takedName: '取件人',
} satisfies ColumnSet

export const weddingStore = 1
const childStore = 0
/** Columns that a kind of store has no use for. */
const foreignColumns: Record<number, string[] | undefined> = {
  [childStore]: ['motherBirthday', 'marryDateSolar'],
  [weddingStore]: ['relaName', 'birthDay'],
}

/**
 * The columns of a list of orders, in the words of the user's kind of store: those `shown` in that order, then the rest
 * of the catalogue, hidden. `own` are columns of this list alone; `offered` narrows the rest.
 */
export const orderColumns =
  (shown: string[], own: ColumnSet = {}, offered: string[] = Object.keys(catalogue)) =>
  ({ storeType }: StoreKind): ColumnSet => {
    const all: ColumnSet = { ...catalogue, ...(storeType === weddingStore && { guidance: '摄影助理' }), ...own }
    const foreign = foreignColumns[storeType]
    const codes = [...new Set([...shown, ...offered, ...Object.keys(own)])].filter((code) => !foreign?.includes(code))
    return Object.fromEntries(
      codes.map((code) => {
        const column = all[code]!
        const columnStatus = Number(shown.includes(code))
        return [code, { ...(typeof column === 'string' ? { columnName: column } : column), columnStatus }]
      }),
    )
  }

export const codes = (text: string) => text.trim().split(/\s+/)

const shootingOrders = orderColumns(
  codes(`orderNum growNum customerName customerMobile orderStatus arrears seryName relaName receivables received
    photographerStartDate clerkName openOrderTime orderType marryDateSolar orderSource channelName photographerStatus
    photographer dresser beginnerStatus selectStatus refinerStatus designerStatus originalPhotoNum refinedNum isUrgent
    bookingPickUp`),
)

export const serviceColumns: ColumnSet = {
  serviceName: { columnName: '服务内容', width: 170 },
  serviceStatus: '服务状态',
  serviceClerkName: '服务人员',
  serviceBeginTime: { columnName: '服务开始时间', width: 144, isSortable: 1 },
  serviceEndTime: { columnName: '服务结束时间', width: 144, isSortable: 1 },
  clothingImages: { columnName: '服装图片', width: 200 },
  clothingBorrowDate: '借衣日期',
  clothingDressDate: '穿衣日期',
  clothingReturnDate: '还衣日期',
}

const serviceOrders = orderColumns(
  codes(`orderNum customerName customerMobile serviceName serviceStatus serviceBeginTime receivables received arrears
    clerkName serviceClerkName serviceEndTime clothingImages clothingBorrowDate clothingDressDate clothingReturnDate
    openOrderTime orderSource`),
  serviceColumns,
  codes(`customerBirthday spouseName spouseMobile spouseBirthday channelName promoterName promoterMobile developer
    createrName discountAmount`),
)

const recycleBin = orderColumns(
  codes(`orderNum delType remark delTime customerName customerMobile seryName growNum orderStatus receivables received
    arrears clerkName openOrderTime`),
  {
    orderNum: { columnName: '订单号', width: 180, isSortable: 1 },
    delType: { columnName: '回收类型', width: 90 },
    remark: { columnName: '备注', width: 180 },
    delTime: moment('回收时间'),
  },
)

export const orderListColumns = { 10: shootingOrders, 11: serviceOrders, 90: recycleBin }
