import type { ColumnSet, StoreKind } from './columnSet'
import { orderColumns, weddingStore } from './orders'

const slots: ColumnSet = {
  selectStartDate: { columnName: '选片档期', width: 184 },
  lookRefinerStartDate: { columnName: '精修看版档期', width: 184 },
  lookRefinerFinishDate: { columnName: '精修看版完成时间', width: 160 },
  lookDesignerStartDate: { columnName: '设计看版档期', width: 184 },
  lookDesignerFinishDate: { columnName: '设计看版完成时间', width: 160 },
}

const own: ColumnSet = {
  pushYunStatus: { columnName: '云端状态', width: 110 },
  photoSchemeStatus: { columnName: '拍摄方案状态', width: 130 },
  originImgCount: { columnName: '原片张数', width: 90 },
  beginImgCount: { columnName: '初修片张数', width: 100 },
  refineImgCount: { columnName: '精修片张数', width: 100 },
  designImgCount: { columnName: '设计片张数', width: 100 },
  ...slots,
}

/** Whose shooting it is, then how the stage stands, then the rest of the order. Wedding stores don't count shootings here. */
const stageList = (codes: string) => (store: StoreKind) => {
  const columns = orderColumns(
    `orderNum growNum customerName ${codes} customerMobile relaName seryName orderType isUrgent orderStatus clerkName
      openOrderTime orderSource channelName`.split(/\s+/),
    own,
  )(store)
  if (store.storeType === weddingStore) delete columns.growNum
  return columns
}

export const stageColumns = {
  3: stageList(`photographerStatus photographerDate photographer originImgCount pushYunStatus photographerUploadDate
    photographerStartDate dresser guidance photoSchemeStatus mvStatus`),
  4: stageList(`beginnerStatus beginnerDate beginner beginImgCount pushYunStatus beginnerUploadDate photographerStatus
    photographerStartDate photographer selectDate mvStatus`),
  5: stageList(`selectStatus selectDate selectner selectFinishDate arrears beginnerStatus photographerStatus
    photographerStartDate photographer`),
  6: stageList(`refinerStatus refinerDate refiner lookRefinerStatus refineImgCount pushYunStatus refinerUploadDate
    refinedNum lookRefinerStartDate lookRefiner lookRefinerFinishDate selectStatus selectner`),
  7: stageList(`designerStatus designerDate designer lookDesignerStatus designImgCount pushYunStatus designerUploadDate
    designerCount lookDesignerStartDate lookDesigner lookDesignerFinishDate refinerStatus refiner`),
  9: orderColumns(
    `orderNum growNum customerName orderStatus beginner beginnerDate refiner refinerDate designer designerDate sendedName
      predictSendedTime isUrgent urgentDate photographerStatus photographerStartDate beginnerStatus selectStatus selectDate
      refinerStatus lookRefinerStatus designerStatus lookDesignerStatus customerMobile seryName receivables received
      arrears clerkName openOrderTime`.split(/\s+/),
    {
      ...slots,
      receivables: { columnName: '应付总额', isSortable: 1 },
      received: { columnName: '已付总额', isSortable: 1 },
    },
  ),
}
