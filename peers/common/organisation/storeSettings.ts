import type { StoreSettings } from '../../../src/common/stores/storeSettings'
import type { Studio } from '../../kernel/records'

/** How a store works; one record per store, with the store's id. */
export interface StoreSetting extends StoreSettings {
  id: number
  storeId: number
  printerType: number
  /** 0: customers who book online can't choose their photographer. */
  onlinePhotographer?: number
  /** 0: the selection's photos aren't cached on the store's computers. */
  cacheStatus?: number
  isLocalCompress: number
  reportSaleReceivableList: string[]
  autoPushYuns: string[]
}

const usual: Omit<StoreSetting, 'id' | 'storeId'> = {
  otherPaymentInCrm: 1,
  orderDelTime: 6,
  isMobileCode: 1,
  showSelectDialog: 1,
  showPremoney: 0,
  isSendMsg: 1,
  validReselect: 0,
  showProductPrice: 1,
  exportFolder: 0,
  showSelectBall: 1,
  downImgType: 0,
  achievementAudit: 1,
  showSelectKeyMap: 1,
  allowDelAuditPass: 0,
  allowEditAuditPass: 0,
  afterAchievementOn: 1,
  selectScheduleStatus: 1,
  lookDesignerScheduleStatus: 1,
  openUseSchedule: 1,
  lookRefinerScheduleStatus: 1,
  selectImgType: 1,
  selectImgStatus: 1,
  showShop: 0,
  photoScheduleStatus: 1,
  exportNameRemark: 0,
  beginnerSelectType: 0,
  downImgAfterTaked: 0,
  isOpenCustomerRemark: 0,
  sendProductType: 2,
  downImgAfterSelected: 0,
  downImgAfterRefined: 0,
  downImgAfterDesigned: 0,
  selectRefinerStatus: 0,
  selectExportSuffix: 1,
  selectHideOriginalImg: 0,
  otherPaymentInFinance: 1,
  depositInFinance: 1,
  defaultAuditStatus: -1,
  printerA4: '',
  printerTriplicate: '',
  channelRequired: 0,
  developerRequired: 0,
  deleteImgLimits: [],
  autoSoundRecord: 0,
  selectLookRefinerDateRequire: 0,
  printerType: 0,
  isLocalCompress: 0,
  reportSaleReceivableList: ['1', '2', '3', '4'],
  autoPushYuns: ['0', '1'],
}

/** Whether photos may be deleted so many months after their order is finished; 0 is never. */
export const isRetention = (months: unknown) => /^(\d|1[0-2])$/.test(String(months))

/** A new store begins with the usual settings. */
export const settingsOf = ({ collection }: Studio, storeId: number) =>
  collection('storeSettings').find(storeId) ?? collection('storeSettings').insert({ ...usual, id: storeId, storeId })

/** The wedding store imports in a window of its own, asks for codes at member-card payments and reads audited money. */
export function seedStoreSettings({ collection }: Studio) {
  collection('storeSettings').insert({
    ...usual,
    id: 2,
    storeId: 2,
    isLocalCompress: 1,
    isMobileCode: 0,
    printerType: 1,
    defaultAuditStatus: 1,
  })
}

declare module '../../kernel/records' {
  interface RecordKinds {
    storeSettings: StoreSetting
  }
}
