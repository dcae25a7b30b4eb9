import { optionSource } from '@/core/blocks'
import { callApi, get, post, storeApi } from '@/core/request'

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

export const loadPayoutAccounts = () => callApi<PayoutAccount[]>(storeApi, get(`${path}/bank/list`))
export const banks = optionSource(() =>
  callApi<{ bankCode: string; bankName: string }[]>(storeApi, get(`${path}/wxBank/list`)),
)
export const bankAreas = optionSource(() => callApi<Area[]>(storeApi, get('sorvane/AreaInfo/bank'), { quiet: true }))
export const checkCard = (form: CardForm) => callApi<CheckedCard>(storeApi, post(`${path}/bank/check`, form))
export const loadBranches = ({ bankId, bankName, province, city }: CardForm) =>
  callApi<{ bankSubbranch: string }[]>(
    storeApi,
    get(`${path}/bank/subbranch`, {
      bank_id: encodeURIComponent(bankId),
      bankName: encodeURIComponent(bankName),
      province,
      city,
    }),
  )
export const savePayoutAccount = (form: CardForm | ReturnType<typeof blankAlipay>) =>
  callApi(storeApi, post(`${path}/bank/add`, form))
