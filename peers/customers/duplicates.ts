import type { Studio } from '../kernel/records'
import { isBlacklisted } from './blacklist/records'
import { crmSetupOf } from './choices'
import type { Customer } from '../common/customers/customer'
import { calledOf } from './remind'

type Contacts = Partial<Pick<Customer, 'mobile' | 'spousePhone' | 'wechatNumber'>>

/** The store's other customer who is reached by one of these. */
export function duplicateOf(studio: Studio, storeId: number, contacts: Contacts, ownId?: number) {
  const { mobile, spousePhone, wechatNumber } = contacts
  const phones = crmSetupOf(studio, storeId).isSpouseUnique === 1 ? [mobile, spousePhone] : undefined
  const searches: Contacts[] = phones?.flatMap((phone) => [{ mobile: phone }, { spousePhone: phone }]) ?? [{ mobile }]
  return [...searches, { wechatNumber }]
    .filter((search) => Object.values(search)[0])
    .flatMap((search) => studio.collection('customers').where({ storeId, ...search }))
    .find(({ id }) => id !== ownId)
}

/** Why the store takes no customer with these phones or this WeChat id, in words for the user. */
export function obstacleTo(studio: Studio, storeId: number, contacts: Contacts, ownId?: number) {
  if (contacts.mobile && isBlacklisted(studio, storeId, contacts.mobile))
    return '该手机号在黑名单中，请先将其移出黑名单'
  const known = duplicateOf(studio, storeId, contacts, ownId)
  if (!known) return undefined
  const what = contacts.wechatNumber && known.wechatNumber === contacts.wechatNumber ? '微信号' : '手机号'
  return `该${what}已存在：客资${calledOf(known)}，编号 ${known.customerNumber}${known.seasTime ? '，现在公海' : ''}`
}
