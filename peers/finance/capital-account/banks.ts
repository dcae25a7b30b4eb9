import { regions } from '../../common/organisation/regions'

/** The banks on offer, each with the first digits of its demo cards. */
const banks = [
  { bankCode: '1002', bankName: '工商银行', phone: '95588', start: '6222' },
  { bankCode: '1003', bankName: '建设银行', phone: '95533', start: '6217' },
  { bankCode: '1005', bankName: '农业银行', phone: '95599', start: '6228' },
  { bankCode: '1001', bankName: '招商银行', phone: '95555', start: '6225' },
]

export const bankOptions = banks.map(({ bankCode, bankName }) => ({ bankCode, bankName }))

const isCard = (number: unknown) => /^\d{16,19}$/.test(String(number))

/** What the bank says of a card. */
export function checkCard(number: unknown) {
  const bank = isCard(number) && banks.find(({ start }) => String(number).startsWith(start))
  return bank
    ? {
        bank_id: bank.bankCode,
        bank_name: bank.bankName,
        bank_phone: bank.phone,
        bank_logo: '',
        card_name: '借记卡',
        card_type: '储蓄卡',
      }
    : undefined
}

export const bankAreas = regions.map(({ value, label, children }) => ({
  value,
  label,
  children: children?.map((city) => ({ value: city.value, label: city.label })),
}))

export function branchesIn(bankName: string, province: unknown, city: unknown) {
  const found = regions.find(({ value }) => value === province)?.children?.find(({ value }) => value === city)
  if (!found) return []
  const places = [
    `${found.label}分行营业部`,
    ...(found.children ?? []).map(({ label }) => `${found.label}${label}支行`),
  ]
  return places.map((place) => ({ bankSubbranch: bankName + place }))
}
