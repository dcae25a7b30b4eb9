import { seedCustomerChoices } from '../../customers/seedChoices'
import { ok, refuse, route } from '../../kernel/endpoint'
import { saveForm } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { roleIds } from '../../common/organisation/defaultRoles'
import {
  blankClerk,
  blankStore,
  blankStoreDetails,
  storeTypes,
  type Clerk,
  type Store,
} from '../../common/organisation/records'
import { isVisitor } from '../../common/organisation/rights'
import { openSession, signInOf } from './session'

/** A new enterprise with one store and department, led by the given person. */
export function foundEnterprise(
  { collection }: Studio,
  store: Pick<Store, 'name' | 'storeType' | 'phone' | 'address' | 'logoUrl'> & Partial<Store>,
  manager: Pick<Clerk, 'name' | 'account' | 'passwordHash'> & { id?: number },
) {
  const common = { name: store.name, managerName: manager.name, logoUrl: store.logoUrl, createTime: momentText() }
  const group = collection('storeGroups').insert(common)
  const { id: storeId } = collection('stores').insert({ ...blankStore, ...store, ...common, storeGroupId: group.id })
  const { id: departmentId } = collection('departments').insert({
    storeId,
    parentId: 0,
    departmentName: '门市部',
    sort: 1,
  })
  seedCustomerChoices({ collection }, storeId)
  return collection('clerks').save({
    ...blankClerk,
    createTime: common.createTime,
    ...manager,
    storeId,
    departmentId,
    roleIds: [roleIds.店长],
  })
}

interface NewStore {
  countryName?: string
  storeName?: string
  address?: string
  customerServerMobile?: string
  logo?: string
  manageName?: string
}

export const enterpriseEndpoints = [
  // a visitor founds an enterprise and works in its store from now on
  route<NewStore>('post', 'sorvane/store/createStore', 'everybody', (call) => {
    const { collection, clerk, body, services } = call
    const { countryName, storeName, address, customerServerMobile, logo = '' } = body
    if (!isVisitor(clerk)) return refuse('您已经属于一家企业')
    if (!countryName || !address || !storeName || !customerServerMobile) return refuse('请把门店信息填写完整')
    const manager = foundEnterprise(
      call,
      {
        ...saveForm(body, blankStoreDetails),
        name: storeName,
        storeType: storeTypes.combined,
        phone: customerServerMobile,
        logoUrl: logo,
      },
      { ...clerk, name: body.manageName ?? clerk.name },
    )
    return ok(openSession(call, services, manager, collection('stores').find(manager.storeId)!, signInOf(call)))
  }),
]
