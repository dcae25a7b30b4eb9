import { regionFields, regionText } from '@/common/regions'
import { blankStoreFields, retentionTexts, storeFormOf, type SentStore } from '@/common/stores'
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

/** With a watermark to begin from, and the settings that ride along as 1 or 0. */
export function wholeFormOf(store: Store, usualWatermark: string): StoreForm {
  const flag = (value: unknown) => (Number(value) === 1 ? 1 : 0)
  return {
    ...storeFormOf(blankStore(), store),
    validReselect: flag(store.validReselect),
    showPremoney: flag(store.showPremoney),
    showProductPrice: flag(store.showProductPrice),
    isWatermark: flag(store.isWatermark),
    watermarkFont: store.watermarkFont || usualWatermark,
    watermarkTransparent: store.watermarkTransparent || 3,
    watermarkFontSize: store.watermarkFontSize || 100,
  }
}

/** How the forms of a store tell of what colleagues have changed meanwhile. */
export const storeWords = {
  together: {
    region: ['ProvincesValue', ...regionFields],
  },
  labels: {
    storeName: '门店名称',
    region: '门店地址',
    address: '详细地址',
    longitude: '地图位置',
    latitude: '地图位置',
    customerServerMobile: '客服电话',
    telephone: '店长电话',
    startTimeAm: '营业时间',
    endTimePm: '营业时间',
    orderDelTime: '照片删除时间',
    isMobileCode: '会员卡消费验证',
    qrUrl: '微信客服二维码',
    logo: '门店Logo',
    sealUrl: '门店公章',
    businessLicense: '营业执照',
    isWatermark: '照片水印',
    watermarkFont: '水印文字',
    watermarkTransparent: '水印透明度',
    watermarkFontSize: '水印文字大小',
  },
  texts: {
    region: regionText,
    orderDelTime: (months: string) => retentionTexts[Number(months)],
    isMobileCode: (code: number) => (code === 0 ? '开启' : '不开启'),
  },
}

export const addressOf = ({ provinceName, cityName, countryName, address }: Store) =>
  [provinceName, cityName, countryName, address].filter(Boolean).join(' ')
