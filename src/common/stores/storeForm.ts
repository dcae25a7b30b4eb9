import { oneHome, type ChosenRegion } from '../regions/region'

/** What every form of a store holds. */
export const blankStoreFields = () => ({
  storeName: '',
  /** The codes of province, city and district. */
  ProvincesValue: [] as (string | number)[],
  ...({ province: '', provinceName: '', city: '', cityName: '', country: '', countryName: '' } satisfies ChosenRegion),
  address: '',
  customerServerMobile: '',
  /** The manager's phone. */
  telephone: '',
  startTimeAm: '',
  endTimePm: '',
  /** Months after which the photos of a completed order are deleted; "0" never. */
  orderDelTime: '0',
  qrUrl: '',
  logo: '',
})
export type StoreFieldValues = ReturnType<typeof blankStoreFields>

/** How the forms of a store tell of what colleagues have changed meanwhile, beside the names of their fields. */
const home = oneHome()
export const storeWords = {
  labels: { ...home.labels, longitude: '地图位置', latitude: '地图位置' },
  texts: { ...home.texts, orderDelTime: (months: string) => retentionTexts[Number(months)] },
  together: { ...home.together, startTimeAm: ['endTimePm'] },
}

/** A store as the service sends it. What else it holds travels back unchanged. */
export type SentStore<Form> = { [Field in keyof Form]?: Form[Field] | null }

/**
 * The form of a store. A text that it lacks is an empty one, which isn't sent; whatever else it lacks stays out of the form,
 * or a save would settle what nobody has chosen.
 */
export function storeFormOf<Form extends StoreFieldValues>(blank: Form, store: SentStore<Form>): Form {
  const { province, city, country, telephone, orderDelTime } = store as SentStore<StoreFieldValues>
  const texts = Object.entries(blank).filter(([field, value]) => value === '' && !store[field as keyof Form])
  return {
    ...(store as Form),
    ...Object.fromEntries(texts),
    ProvincesValue: [province, city, country].flatMap((code) => code || []),
    telephone: String(telephone ?? ''),
    orderDelTime: String(orderDelTime ?? ''),
  }
}

/** Services keep the manager's phone as a number, which one with a leading zero or a dash isn't. */
export function sentStore<Form extends { telephone?: string }>(form: Form) {
  const { telephone } = form
  return telephone && String(Number(telephone)) === telephone ? { ...form, telephone: Number(telephone) } : form
}

/** By the number of months. */
export const retentionTexts = [
  '不删除',
  ...['一', '二', '三', '四', '五', '六', '七', '八', '九', '十', '十一', '十二'].map((month) => `${month}个月后`),
]
