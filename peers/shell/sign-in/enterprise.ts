import { storeTypes } from '../../../facts/organisation'
import { roleIds } from '../../common/organisation/defaultRoles'
import { blankClerk, blankStoreDetails, type Clerk, type Store } from '../../common/organisation/records'
import { isVisitor } from '../../common/organisation/rights'
import { ok, refuse, route } from '../../kernel/endpoint'
import { saveForm } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'
import { foundStore } from '../../organisation/stores/foundStore'
import { openSession, signInOf } from './session'

/** A new enterprise with one store, led by the given person. */
export function foundEnterprise(
  studio: Studio,
  store: Pick<Store, 'name' | 'storeType' | 'phone' | 'address' | 'logoUrl'> & Partial<Store>,
  manager: Pick<Clerk, 'name' | 'account' | 'passwordHash'> & { id?: number },
) {
  const { id: storeId, createTime } = foundStore(studio, { ...store, managerName: manager.name })
  const departmentId = studio.collection('departments').where({ storeId })[0]!.id
  const place = { storeId, departmentId, roleIds: [roleIds.店长] }
  // a visitor has looked around in a store that isn't theirs
  if (manager.id) studio.collection('sessions').removeWhere({ clerkId: manager.id })
  return studio.collection('clerks').save({ ...blankClerk, createTime, ...manager, ...place })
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
