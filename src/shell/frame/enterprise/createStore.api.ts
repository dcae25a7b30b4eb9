import { callApi, post, requestStoreApi } from '@/core/request'
import type { UserInfo } from '@/core/session'

export const blankStore = () => ({
  province: '',
  city: '',
  country: '',
  provinceName: undefined as string | undefined,
  cityName: undefined as string | undefined,
  countryName: undefined as string | undefined,
  storeName: '',
  address: '',
  isMobileCode: 1,
  orderDelTime: '0',
  /** The codes of province, city and district. */
  ProvincesValue: [] as string[],
  qrUrl: '',
  logo: '',
  telephone: '',
  startTimeAm: '',
  endTimePm: '',
  customerServerMobile: '',
  manageName: undefined as string | undefined,
})

/** Founds an enterprise with its first store; answers with the session in it. */
export const createStore = (store: ReturnType<typeof blankStore>) =>
  callApi<UserInfo>(requestStoreApi, post('sorvane/store/createStore', store))
