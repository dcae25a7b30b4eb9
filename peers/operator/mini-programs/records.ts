import type {
  MiniApp as MiniAppRow,
  OwnerSetting,
  PrivacyItem,
  RegistrationRecord,
} from '../../../src/operator/mini-programs/miniApps.api'

export interface MiniApp extends MiniAppRow {
  storeId: number
  /** When the code went to the audit; WeChat takes some seconds. */
  submittedAt: string
  ownerSetting: OwnerSetting | null
  privacyTexts: PrivacyItem[]
}

type AppRegistration = Omit<RegistrationRecord, 'storeName'>

declare module '../../kernel/records' {
  interface RecordKinds {
    miniApps: MiniApp
    appRegistrations: AppRegistration
  }
}
