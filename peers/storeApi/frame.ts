import { ok, refuse, route } from '../kernel/endpoint'
import { isVisitor, openSession } from './session'
import { foundEnterprise } from './signUp'

interface NewStore {
  provinceName?: string
  cityName?: string
  countryName?: string
  storeName?: string
  address?: string
  customerServerMobile?: string
  logo?: string
  manageName?: string
}

const combined = 2

export const frameEndpoints = [
  // a visitor founds an enterprise and works in its store from now on
  route<NewStore>('post', 'sorvane/store/createStore', (call) => {
    const { collection, clerk, body, services } = call
    const { provinceName, cityName, countryName, storeName, address, customerServerMobile, logo = '' } = body
    if (!isVisitor(clerk)) return refuse('您已经属于一家企业')
    if (!countryName || !address || !storeName || !customerServerMobile) return refuse('请把门店信息填写完整')
    const manager = foundEnterprise(
      call,
      {
        name: storeName,
        storeType: combined,
        phone: customerServerMobile,
        address: [provinceName, cityName, countryName, address].join(''),
        logoUrl: logo,
      },
      { ...clerk, name: body.manageName ?? clerk.name },
    )
    return ok(openSession(call, services, manager, collection('stores').find(manager.storeId)!))
  }),
]
