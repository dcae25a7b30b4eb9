import { storeApi } from '@/common/apis'
import { mapData } from '@/core/request'
import { sessionKey } from '@/core/session'
import { localValue } from '@/core/storage'

/** Payment and selection dialogs may have written single fields before the first load. */
export const keptSettings = localValue<Partial<SettingInfo>>('settingInfo')

/** A setting before the first load, and the form into which a sent value is brought. */
interface Setting<T> {
  first: T
  read: (sent: unknown) => T
}

const key: Setting<number | undefined> = { first: undefined, read: (sent) => sent as number | undefined }
/** Some come as texts: a store is founded with the text "0" for `orderDelTime`. */
const number = (first: number): Setting<number> => ({
  first,
  read: (sent) => (typeof sent === 'string' ? Number(sent) : (sent as number)),
})
/** On unless the store turned it off. */
const on = (first: 0 | 1): Setting<number> => ({ first, read: (sent) => (String(sent) === '0' ? 0 : 1) })
/** Off unless the store turned it on. */
const off = (first: 0 | 1): Setting<number> => ({ first, read: (sent) => (String(sent) === '1' ? 1 : 0) })
const oneOf = (codes: number[], first: number): Setting<number> => ({
  first,
  read: (sent) => codes.find((code) => String(code) === String(sent)) ?? first,
})
const text: Setting<string> = { first: '', read: (sent) => (sent as string | null) ?? '' }
const codes: Setting<string[]> = { first: [], read: (sent) => (Array.isArray(sent) ? sent.map(String) : []) }
const remark: Setting<number> = { first: 0, read: (sent) => (sent === 0 || sent === null ? 0 : 1) }

/** Every setting that the store settings dialog saves. 1 is on and 0 off unless it says otherwise. */
const storeSettings = {
  id: key,
  storeId: key,
  /** Customers of other income appear in the customer-resource lists. */
  otherPaymentInCrm: on(0),
  /** Months after an order's completion after which its photos are deleted; 0 never. */
  orderDelTime: number(0),
  /** 0: member-card payments need a text-message code; 1: they don't. */
  isMobileCode: on(1),
  /** The selection list asks for the selection type when an order has none. */
  showSelectDialog: on(1),
  showPremoney: off(0),
  isSendMsg: on(1),
  /** Selecting again after a finished selection needs an authorisation. */
  validReselect: off(0),
  /** The selection window shows product prices. */
  showProductPrice: on(1),
  /** Form of stage exports: 0 photos, 1 folders. */
  exportFolder: off(0),
  /** The selection window marks its info box over big pictures. */
  showSelectBall: on(1),
  downImgType: off(0),
  /** The daily finance list offers audit and undoing an audit. */
  achievementAudit: on(0),
  /** The selection window shows its card of keyboard shortcuts. */
  showSelectKeyMap: number(1),
  /** A collection that passed audit may still be deleted. */
  allowDelAuditPass: on(0),
  /** Performance that passed audit may still be edited. */
  allowEditAuditPass: on(0),
  /** Settling a selection requires the numbers of fine-retouched photos and design pages. */
  afterAchievementOn: on(0),
  /** Selection appointments use the schedule. */
  selectScheduleStatus: on(0),
  /** Appointments to look at the design use the schedule. */
  lookDesignerScheduleStatus: on(0),
  /** An appointment takes up schedule capacity. */
  openUseSchedule: on(0),
  /** Appointments to look at the fine retouch use the schedule. */
  lookRefinerScheduleStatus: on(0),
  /** The selection window offers selection by folders. */
  selectImgType: on(0),
  /** The photos that an order is selected from: 0 as shot, 1 first-retouched. */
  selectImgStatus: on(1),
  showShop: on(0),
  /** Shooting appointments use the schedule. */
  photoScheduleStatus: on(1),
  exportNameRemark: on(0),
  beginnerSelectType: on(0),
  downImgAfterTaked: on(0),
  isOpenCustomerRemark: remark,
  sendProductType: number(2),
  downImgAfterSelected: number(0),
  downImgAfterRefined: number(0),
  downImgAfterDesigned: number(0),
  selectRefinerStatus: off(0),
  selectExportSuffix: oneOf([1, 2, 3], 1),
  /** The selection window hides the photos as shot. */
  selectHideOriginalImg: number(0),
  /** Other income counts in the finance statements. */
  otherPaymentInFinance: on(1),
  /** Deposits count in the finance statements. */
  depositInFinance: on(1),
  /** The audit state that the finance and performance lists start with; -1 all. */
  defaultAuditStatus: oneOf([0, 1, 2], -1),
  printerA4: text,
  printerTriplicate: text,
  /** The billing form requires the channel. */
  channelRequired: on(1),
  /** The billing form requires the developer. */
  developerRequired: on(1),
  /** Unfinished stages that keep photos from being deleted. */
  deleteImgLimits: codes,
  /** The selection window records sound. */
  autoSoundRecord: on(0),
  /** The selection window requires the dates for looking at the fine retouch. */
  selectLookRefinerDateRequire: on(0),
}

type Name = keyof typeof storeSettings
export type StoreSettings = { [N in Name]: ReturnType<(typeof storeSettings)[N]['read']> }

/** The store's settings as the client keeps them: what the dialog edits and what else the service sends. */
export interface SettingInfo extends StoreSettings {
  /** 0: print dialogs use the browser's print, otherwise the local print service. */
  printerType?: number
  /** 1: photos are compressed and imported by the import window. */
  isLocalCompress?: number
  /** The incomes that the sales figures include. */
  reportSaleReceivableList?: unknown[] | null
  /** The stages whose imports are pushed to cloud storage on their own. */
  autoPushYuns?: unknown[]
}

const eachSetting = (value: (name: Name, setting: Setting<unknown>) => unknown) =>
  Object.fromEntries(
    Object.entries(storeSettings).map(([name, setting]) => [name, value(name as Name, setting)]),
  ) as unknown as StoreSettings

export const firstSettings = () => eachSetting((_, { first }) => first)

/** Brings every setting of a reply into its fixed form; all other fields stay as sent. */
export const readSettings = (reply: Partial<SettingInfo>): SettingInfo => ({
  ...reply,
  ...eachSetting((name, { read }) => read(reply[name])),
})

/** Only what the dialog saves. */
export const editedSettings = (record: SettingInfo): StoreSettings => eachSetting((name) => record[name])

/** The store's settings as last loaded. Empty, or with single fields only, when no load has succeeded in this store. */
export const knownSettings = (): Partial<SettingInfo> => keptSettings.get() ?? {}

/** Asks the service for the store's settings, as they are sent. */
export async function loadStoreSettings() {
  return mapData(
    await storeApi.post<Partial<SettingInfo> | null>('sorvane/store/setting/getSettingInfo', undefined, {
      fields: { orderDelTime: 'number' },
    }),
    (sent) => sent ?? {},
  )
}

/** Brings `knownSettings` up to date: another computer may have changed them. */
export async function refreshSettings() {
  const session = sessionKey()
  const result = await loadStoreSettings()
  if (result.ok && sessionKey() === session) keptSettings.set(readSettings(result.data))
  return result
}
