interface StageColumn {
  label: string
  /** Field of the order row and property of the grid column. */
  key: string
}

type Titles = Record<string, string>

const opening = { orderNum: '订单号', openOrderTime: '开单时间', orderSource: '订单来源' }
const channel = { channelName: '客户渠道' }
const people = {
  clerkName: '接单人',
  customerName: '客户1姓名',
  customerMobile: '客户1电话',
  spouseName: '客户2姓名',
  spouseMobile: '客户2电话',
}
const serviceType = { orderType: '服务类型' }
const money = {
  seryName: '套系名称',
  seryPrice: '套系价格',
  receivables: '应付总额',
  beforeReceivables: '前期应付',
  afterReceivables: '后期应付',
  received: '已付总额',
  beforeRreceived: '前期已付',
  afterRreceived: '后期已付',
  arrears: '欠款总额',
  beforeArrears: '前期欠款',
  afterArrears: '后期欠款',
  discountAmount: '优惠金额',
}
const stages = {
  orderStatus: '订单状态',
  photographerDate: '拍摄时间',
  photographerUploadDate: '拍摄完成时间',
  photographerStatus: '拍摄状态',
  photographer: '摄影师',
  dresser: '化妆师',
  guidance: '引导师',
  beginnerDate: '初修时间',
  beginnerUploadDate: '初修完成时间',
  beginnerStatus: '初修状态',
  beginner: '初修师',
  selectDate: '选片时间',
  selectFinishDate: '选片完成时间',
  selectStatus: '选片状态',
  selectner: '选片师',
  refinerDate: '精修时间',
  refinerUploadDate: '精修完成时间',
  refinerStatus: '精修状态',
  refiner: '精修师',
  designerDate: '设计时间',
  designerUploadDate: '设计完成时间',
  designerStatus: '设计状态',
  designer: '设计师',
}
const pickUp = { designerCount: '设计P数', takedTime: '取件完成时间', bookingPickUp: '预约取件时间' }
const actions = { cz: '操作' }

const columns = (...groups: Titles[]): StageColumn[] =>
  groups.flatMap((titles) => Object.entries(titles).map(([key, label]) => ({ label, key })))
const keys = (...groups: Titles[]) => groups.flatMap((titles) => Object.keys(titles))

/** Every column that a stage list can show, in a store for child photography. */
export const childStageColumns = columns(
  opening,
  channel,
  people,
  { relaName: '宝宝姓名', ...serviceType, birthDay: '预产期/出生日期' },
  money,
  { growNum: '第几次拍摄' },
  stages,
  pickUp,
  actions,
)

/** Every column that a stage list can show, in a wedding store. */
export const weddingStageColumns = columns(
  opening,
  channel,
  serviceType,
  people,
  { motherBirthday: '客户生日', marryDateSolar: '婚期' },
  money,
  { ...stages, guidance: '摄影助理' },
  pickUp,
  actions,
)

const firstKeys = [...keys(pickUp, opening), 'sourceType', ...keys(channel, people)]
const lastKeys = keys(stages, actions)

/** The columns shown until the store's own choice has arrived, for child photography. */
export const shownChildColumns = [
  ...firstKeys,
  'orderType',
  'relaName',
  'birthDay',
  ...keys(money),
  'growNum',
  ...lastKeys,
]

/** The columns shown until the store's own choice has arrived, in a wedding store. */
export const shownWeddingColumns = [
  ...firstKeys,
  'motherBirthday',
  'marryDateSolar',
  'orderType',
  ...keys(money),
  ...lastKeys,
]
