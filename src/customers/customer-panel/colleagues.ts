import type { Customer } from '../customer'
import type { CustomerDraft } from '../customer-form/customerDraft'
import type { ChosenNames } from '../useChosenNames'

// The service saves a customer whole, and the last save wins. So the panel reads the customer again before it saves,
// and takes in what colleagues have changed since it was opened.

/** Equal for values that the service would store alike: it trims texts, reads numbers and drops blank babies. */
export const comparable = (value: unknown) =>
  JSON.stringify(value, (_, part: unknown) => {
    if (Array.isArray(part)) return part.filter((entry) => !isBlankBaby(entry))
    return typeof part === 'object' && part ? part : String((part ?? '') as string | number).trim()
  })

function isBlankBaby(entry: Partial<CustomerDraft['babies'][number]>) {
  return entry.babyName === '' && !entry.babyBirthday && !entry.babyStature && !entry.babyWeight
}

/** Brings their changes into `mine` where the user has made none. Gives all that they changed; a clash keeps mine. */
export function takeIn<Form extends object>(base: Form, mine: Form, theirs: Form) {
  return (Object.keys(theirs) as (keyof Form)[]).flatMap((field) => {
    const [was, own, other] = [base, mine, theirs].map((form) => comparable(form[field]))
    if (other === was || other === own) return []
    if (own === was) mine[field] = theirs[field]
    return { field, isClash: own !== was }
  })
}

export type DraftField = keyof CustomerDraft
type Wording = [label: string, text?: (customer: Customer) => string | null]

const wordings: Partial<Record<DraftField, Wording>> = {
  name: ['客户姓名'],
  mobile: ['手机号'],
  wechatNumber: ['微信号'],
  sex: ['性别', ({ sex }) => (Number(sex) ? '女' : '男')],
  occupation: ['职业'],
  birthday: ['客户生日'],
  spouseName: ['配偶姓名'],
  spousePhone: ['配偶电话'],
  spouseBirthday: ['配偶生日'],
  region: ['地区', ({ provinceName, cityName, countryName }) => [provinceName, cityName, countryName].join('')],
  address: ['详细地址'],
  shotType: ['服务类型'],
  intentionDegree: ['意向度'],
  channelPath: ['渠道', ({ channelName }) => channelName],
  developer: ['开发人', ({ exploiterName }) => exploiterName],
  level: ['客户等级'],
  siteId: ['意向门店'],
  budget: ['预算'],
  predictTransactionTime: ['预计成交'],
  wedding: ['婚期', ({ marryDate }) => marryDate],
  expectedDay: ['预产期'],
  promoterName: ['介绍人'],
  promoterPhone: ['介绍人电话'],
  promoterWeixin: ['介绍人微信'],
  promoterRemark: ['介绍备注'],
  babies: [
    '宝宝信息',
    ({ babyList }) => (babyList ?? []).map((baby) => `${baby.babyName} ${baby.babyBirthday}`.trim()).join('、'),
  ],
}

/** A field as the service has it now, in words; nothing for one that the form doesn't show. */
export function changeText(customer: Customer, field: DraftField, names: ChosenNames) {
  const [label, text] = wordings[field] ?? []
  if (!label) return undefined
  const sent = customer[field as keyof Customer] as string | number | null | undefined
  const own = text ? text(customer) : sent
  const value = field in names ? names[field as keyof ChosenNames] : own
  if (value) return `${label}改为“${value}”`
  return sent ? `${label}有改动` : `${label}被清空`
}
