import type { Customer, StoredCustomer } from '../common/customers/customer'
import type { Studio } from '../kernel/records'
import { isBlacklisted } from './blacklist/records'
import { crmSetupOf } from './crmSetup'
import { calledOf } from './remind'

type Contacts = Partial<Pick<Customer, 'mobile' | 'spousePhone' | 'wechatNumber'>>

/** A store knows its own customers, and those of other stores who have ordered there. */
export const isKnownIn = ({ collection }: Studio, storeId: number, customer: Readonly<StoredCustomer>) =>
  customer.storeId === storeId || collection('orders').where({ customerId: customer.id, storeId }).length > 0

/** The store's other customer who is reached by one of these. */
export function duplicateOf(studio: Studio, storeId: number, contacts: Contacts, ownId?: number) {
  const { mobile, spousePhone, wechatNumber } = contacts
  const phones = crmSetupOf(studio, storeId).isSpouseUnique ? [mobile, spousePhone] : undefined
  const searches: Contacts[] = phones?.flatMap((phone) => [{ mobile: phone }, { spousePhone: phone }]) ?? [{ mobile }]
  return [...searches, { wechatNumber }]
    .filter((search) => Object.values(search)[0])
    .flatMap((search) => studio.collection('customers').where(search))
    .find((customer) => customer.id !== ownId && isKnownIn(studio, storeId, customer))
}

/** Why the store takes no customer with these phones or this WeChat id, in words for the user. */
export function obstacleTo(studio: Studio, storeId: number, contacts: Contacts, ownId?: number) {
  if (contacts.mobile && isBlacklisted(studio, storeId, contacts.mobile))
    return '该手机号在黑名单中，请先将其移出黑名单'
  const known = duplicateOf(studio, storeId, contacts, ownId)
  if (!known) return undefined
  const what = contacts.wechatNumber && known.wechatNumber === contacts.wechatNumber ? '微信号' : '手机号'
  const place =
    known.storeId === storeId
      ? known.seasTime && '，现在公海'
      : `，现属${studio.collection('stores').find(known.storeId)?.name}`
  return `该${what}已存在：客资${calledOf(known)}，编号 ${known.customerNumber}${place}`
}
