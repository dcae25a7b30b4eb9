import { blankBaby, sexes, type Occasion } from '@/common/people'
import { useRegions } from '@/common/regions'
import { babyCodes, type Customer, type CustomerBaby } from '../customer'

type Choice = number | ''
type Path = (string | number)[]

export const blankCustomerBaby = (): CustomerBaby => ({ ...blankBaby(babyCodes), babyStature: '', babyWeight: '' })

/** What the form edits. Parts that only make sense together are one field. */
export const blankDraft = () => ({
  name: '',
  mobile: '',
  wechatNumber: '',
  sex: sexes.woman as number,
  occupation: '',
  birthday: '',
  spouseName: '',
  spousePhone: '',
  spouseBirthday: '',
  region: [] as Path,
  address: '',
  shotType: '' as Choice,
  isPregnancy: 0,
  intentionDegree: '' as Choice,
  channelPath: [] as Path,
  developer: { id: '' as Choice, name: '' },
  level: '' as Choice,
  siteId: '' as Choice,
  sourceStoreId: '' as Choice,
  budget: '' as string | number,
  predictTransactionTime: '',
  wedding: { date: '', lunar: '0', leap: '0' },
  expectedDay: '',
  promoterName: '',
  promoterPhone: '',
  promoterWeixin: '',
  promoterRemark: '',
  babies: [] as CustomerBaby[],
})
export type CustomerDraft = ReturnType<typeof blankDraft>

/** The fields of `blank`, from a record that may lack them or hold null. */
const filled = <T extends object>(blank: T, record: object) =>
  Object.fromEntries(Object.entries(blank).map(([name, empty]) => [name, (record as T)[name as keyof T] ?? empty])) as T

export function draftOf(customer: Customer): CustomerDraft {
  const { sex, province, city, country, channelParentId, channelId, babyList } = customer
  const babies = (babyList ?? []).map((baby) => ({ ...baby, ...filled(blankCustomerBaby(), baby) }))
  return {
    ...filled(blankDraft(), customer),
    sex: String(sex) === String(sexes.man) ? sexes.man : sexes.woman,
    region: [province, city, country].flatMap((code) => code || []),
    channelPath: channelParentId && channelId ? [channelParentId, channelId] : [],
    developer: { id: customer.exploiterId ?? '', name: customer.exploiterName ?? '' },
    wedding: {
      date: customer.marryDate ?? '',
      lunar: String(Number(customer.marryDateLunar ?? 0)),
      leap: String(Number(customer.marryIsLeapMonth ?? 0)),
    },
    babies: babies.length ? babies : [blankCustomerBaby()],
  }
}

function regionFields(path: Path) {
  let level = useRegions().provinces
  const [provinceName = '', cityName = '', countryName = ''] = path.map((code) => {
    const region = level.find(({ value }) => String(value) === String(code))
    level = region?.children ?? []
    return region?.label
  })
  const [province, city, country] = path.map(Number)
  return { province, city, country, provinceName, cityName, countryName }
}

/** The form as the service takes it. */
export function bodyOf({ region, channelPath, developer, wedding, babies, ...fields }: CustomerDraft) {
  return {
    ...fields,
    ...regionFields(region),
    channelId: channelPath[1],
    exploiterId: developer.id,
    exploiterName: developer.name,
    marryDate: wedding.date,
    marryDateLunar: wedding.lunar,
    marryIsLeapMonth: wedding.leap,
    customerBabyList: babies,
  }
}

const largestBudget = 99_999_999
export const budgetFault = ({ budget }: CustomerDraft) => (Number(budget) > largestBudget ? '预算最大为8位' : undefined)

export function missingChoice({ shotType, channelPath }: CustomerDraft) {
  if (!shotType) return '服务类型不能为空'
  return channelPath[1] ? undefined : '渠道不能为空'
}

const occasions: Partial<Record<string, Occasion>> = {
  WEDDINGPHOTO: 'wedding',
  FORMALDRESS: 'wedding',
  CHILDPHOTO: 'child',
  BABYPHOTO: 'child',
  PREGNANTPHOTO: 'maternity',
}
/** By the code of a shot type. */
export const occasionOf = (dictCode?: string | null) => occasions[dictCode ?? ''] ?? 'other'
export const isFamily = (dictCode?: string) => dictCode === 'FAMILY'
export const isHomeVisit = (dictCode: string | null) => dictCode === 'BABYPHOTO'
