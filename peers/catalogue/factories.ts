import { productMovers } from '../common/callers'
import { own } from '../common/organisation/access'
import { regionOf } from '../common/organisation/regions'
import { ok, refuse, route } from '../kernel/endpoint'
import { saveForm } from '../kernel/lists'
import { catalogueWriters } from './menu'

const blankFactory = {
  factoryName: '',
  ...regionOf(''),
  address: '',
  userName: '',
  mobile: '',
}

const gone = refuse('该厂家不存在或已删除')

export const factoryEndpoints = [
  route('post', 'factory/list', ['/productList', '/reworkRecords', ...productMovers], ({ collection, store }) =>
    ok(collection('factories').where({ storeId: store.id })),
  ),
  route('post', 'factory/add', catalogueWriters, ({ collection, store, body }) => {
    const form = saveForm(body, blankFactory)
    if (!form.factoryName) return refuse('请输入厂家名称')
    collection('factories').insert({ ...form, storeId: store.id, isDel: 0 })
    return ok()
  }),
  route('post', 'factory/update', catalogueWriters, (call) => {
    const form = saveForm(call.body, blankFactory)
    if (!form.factoryName) return refuse('请输入厂家名称')
    if (!own(call, 'factories', call.body.id)) return gone
    call.collection('factories').patch(call.body.id, form)
    return ok()
  }),
  route('post', 'factory/delete', catalogueWriters, (call) => {
    const { collection, body } = call
    if (!own(call, 'factories', body.id)) return gone
    if (collection('products').where({ factoryId: Number(body.id) })[0]) return refuse('还有产品由该厂家制作，不能删除')
    collection('factories').remove(body.id)
    return ok()
  }),
]
