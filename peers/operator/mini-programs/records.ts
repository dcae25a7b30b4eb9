import type {
  MiniApp as MiniAppRow,
  OwnerSetting,
  PrivacyItem,
  Registration,
} from '../../../src/operator/mini-programs/miniApps.api'

export interface MiniApp extends MiniAppRow {
  storeId: number
  /** When the code went to the audit; WeChat takes some seconds. */
  submittedAt: string
  ownerSetting: OwnerSetting | null
  privacyTexts: PrivacyItem[]
}

export interface AppRegistration extends Registration {
  id: number
  createTime: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    miniApps: MiniApp
    appRegistrations: AppRegistration
  }
}
