import type { ColumnSet } from './columnSet'
import { codes, moment, orderColumns } from './orders'

const ofDelivery: ColumnSet = {
  customerName: { columnName: '客户姓名', width: 90 },
  customerMobile: { columnName: '客户电话', width: 124 },
  deliveryWay: { columnName: '取件方式', width: 96 },
  predictBackTime: moment('计划到店时间'),
  predictPostTime: moment('计划邮寄时间'),
  receiveTime: moment('收件时间'),
}

const byProduct = orderColumns(
  codes(`orderNum customerName productName productStatus factoryName arrears bookingPickUp customerMobile growNum
    orderStatus productType productNum productPrice purchasePrice isUrgent deliveryWay predictSendedTime sendedTime
    sendedName backTime postNumber returnedTime reworkImgUrl takedTime takedName2 seryName`),
  {
    ...ofDelivery,
    productName: { columnName: '产品名称', width: 140 },
    productStatus: { columnName: '产品状态', width: 88 },
    productType: '产品类型',
    productNum: { columnName: '数量', width: 60 },
    productPrice: '售价',
    purchasePrice: '进价',
    factoryName: { columnName: '厂家', width: 130 },
    postNumber: { columnName: '邮寄单号', width: 160 },
    returnedTime: moment('返工时间'),
    reworkImgUrl: { columnName: '返工图片', width: 220 },
    takedName2: '取件人',
  },
  codes(`openOrderTime orderType relaName spouseName spouseMobile customerBirthday spouseBirthday marryDate address
    clerkName urgentDate photographerStartDate photographerStatus dresser guidance beginnerStatus selectStatus
    refinerStatus designerStatus lookDesignerStatus mvStatus postTime`),
)

const byOrder = orderColumns(
  codes(`orderNum growNum customerName orderStatus arrears bookingPickUp customerMobile deliveryWay seryName isUrgent
    designerStatus predictSendedTime sendedTime sendedName backTime postTime takedTime takedName orderType clerkName`),
  ofDelivery,
)

export const pickupColumns = { 39: byProduct, 41: byOrder }
