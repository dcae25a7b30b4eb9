import { ok, refuse, route } from '../kernel/endpoint'
import { saveForm } from '../kernel/lists'

const blankFactory = {
  factoryName: '',
  province: '',
  provinceName: '',
  city: '',
  cityName: '',
  country: '',
  countryName: '',
  address: '',
  userName: '',
  mobile: '',
}

export const factoryEndpoints = [
  route('post', 'factory/list', ({ collection, store }) => ok(collection('factories').where({ storeId: store.id }))),
  route('post', 'factory/add', ({ collection, store, body }) => {
    const form = saveForm(body, blankFactory)
    if (!form.factoryName) return refuse('请输入厂家名称')
    collection('factories').insert({ ...form, storeId: store.id, isDel: 0 })
    return ok()
  }),
  route('post', 'factory/update', ({ collection, store, body }) => {
    const form = saveForm(body, blankFactory)
    if (!form.factoryName) return refuse('请输入厂家名称')
    if (collection('factories').find(body.id)?.storeId !== store.id) return refuse('该厂家不存在或已删除')
    collection('factories').patch(body.id, form)
    return ok()
  }),
  route('post', 'factory/delete', ({ collection, store, body }) => {
    if (collection('factories').find(body.id)?.storeId !== store.id) return refuse('该厂家不存在或已删除')
    if (collection('products').where({ factoryId: Number(body.id) })[0]) return refuse('还有产品由该厂家制作，不能删除')
    collection('factories').remove(body.id)
    return ok()
  }),
]
