import { storeApi } from '@/common/apis'
import { optionSource } from '@/core/blocks'

/** Where withdrawals go; the number comes masked. */
export interface PayoutAccount {
  id: number
  realName: string
  bankName: string
  bankCard: string
}

const accountKinds = { card: '1', alipay: '0' } as const

export const blankCard = () => ({
  realName: '',
  idCard: '',
  phone: '',
  bankCard: '',
  bankCode: '',
  type: accountKinds.card,
  province: '',
  city: '',
  bankName: '',
  bankLogo: '',
  bankPhone: '',
  bankId: '',
  cardName: '',
  cardType: '',
  bankSubbranch: '',
  /** The chosen area, from the province on. */
  ProvincesValue: [] as string[],
})
type CardForm = ReturnType<typeof blankCard>

export const blankAlipay = () => ({ realName: '', bankCard: '', bankName: '支付宝', type: accountKinds.alipay })

/** What the bank says of a card. */
export interface CheckedCard {
  bank_logo: string
  bank_phone: string
  bank_id: string
  card_name: string
  card_type: string
  bank_name: string
}

interface Area {
  value: string
  label: string
  children?: Area[]
}

const path = 'sorvane/money'

export const loadPayoutAccounts = () => storeApi.get<PayoutAccount[]>(`${path}/bank/list`)
export const banks = optionSource(() => storeApi.get<{ bankCode: string; bankName: string }[]>(`${path}/wxBank/list`))
export const bankAreas = optionSource(() => storeApi.get<Area[]>('sorvane/AreaInfo/bank', undefined, { quiet: true }))
export const checkCard = (form: CardForm) => storeApi.post<CheckedCard>(`${path}/bank/check`, form)
export const loadBranches = ({ bankId, bankName, province, city }: CardForm) =>
  storeApi.get<{ bankSubbranch: string }[]>(`${path}/bank/subbranch`, {
    bank_id: encodeURIComponent(bankId),
    bankName: encodeURIComponent(bankName),
    province,
    city,
  })
export const savePayoutAccount = (form: CardForm | ReturnType<typeof blankAlipay>) =>
  storeApi.post(`${path}/bank/add`, form)
