import { blankStoreFields, storeFormOf, type SentStore } from '@/common/stores'
import { required } from '@/core/helpers/texts'

const blankFacts = () => ({
  ...blankStoreFields(),
  id: undefined as number | undefined,
  longitude: '',
  latitude: '',
})

/** The main facts, and the one setting that stands with them. */
export const blankShortStore = () => ({
  ...blankFacts(),
  /** 0: paying with a member card asks for the member's text-message code. */
  isMobileCode: undefined as number | undefined,
})

export const blankStore = () => ({
  ...blankFacts(),
  businessLicense: '',
  /** Printed on the order forms. */
  sealUrl: '',
  isWatermark: 0,
  watermarkFont: '',
  watermarkTransparent: '' as string | number,
  watermarkFontSize: '' as string | number,
  /** Of the last preview. */
  watermarkUrl: '',
  // settings that ride along
  validReselect: 0,
  showPremoney: 0,
  showProductPrice: undefined as number | undefined,
  isSendMsg: 1,
})
export type StoreForm = ReturnType<typeof blankStore>
export type ShortStoreForm = ReturnType<typeof blankShortStore>

export type ShortStore = SentStore<ShortStoreForm>
export type Store = SentStore<StoreForm> & {
  id: number
  /** "1": customers may book online. */
  isOnlineBook?: string
}

export const storeRules = {
  storeName: required('请输入门店名称'),
  ProvincesValue: required('请选择活动区域', 'change'),
  address: required('请输入详细地址'),
  customerServerMobile: required('请输入客服电话'),
}

/** With a watermark to begin from, the store's name, and the settings that ride along as 1 or 0. */
export function wholeFormOf(store: Store): StoreForm {
  const flag = (value: unknown) => (Number(value) === 1 ? 1 : 0)
  return {
    ...storeFormOf(blankStore(), store),
    validReselect: flag(store.validReselect),
    showPremoney: flag(store.showPremoney),
    showProductPrice: flag(store.showProductPrice),
    isWatermark: flag(store.isWatermark),
    watermarkFont: store.watermarkFont || store.storeName || '',
    watermarkTransparent: store.watermarkTransparent || 3,
    watermarkFontSize: store.watermarkFontSize || 100,
  }
}

export const addressOf = ({ provinceName, cityName, countryName, address }: Store) =>
  [provinceName, cityName, countryName, address].filter(Boolean).join(' ')
