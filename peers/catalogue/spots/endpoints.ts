import { orderEditors } from '../../common/callers'
import { own } from '../../common/organisation/access'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, saveForm } from '../../kernel/lists'
import { packageWriters } from '../menu'
import type { Spot } from './records'

/** Whoever chooses a spot, for a package or for an order, also looks after them. */
const keepers = [...packageWriters, '/billing', ...orderEditors]

const blankSpot = { scenicName: '', scenicTypeId: 0, type: '', level: '' }

const categoriesOf = ({ collection, store }: Call<unknown>) =>
  collection('spotCategories')
    .all()
    .filter(({ storeId }) => [0, store.id].includes(storeId))

const gone = refuse('该景点不存在或已删除')

const spotRow = ({ collection }: Call, spot: Readonly<Spot>) => ({
  ...spot,
  scenicId: spot.id,
  scenicType: collection('spotCategories').find(spot.scenicTypeId)?.scenicType ?? '',
})

/** Places where customers are photographed, with their categories. */
export const spotEndpoints = [
  route('post', 'product/scenic/list', 'everybody', (call) => {
    const spots = call.collection('spots').where({ storeId: call.store.id })
    const found = filterRows(spots, call.body, { scenicTypeId: true, scenicName: true })
    return ok(found.map((spot) => spotRow(call, spot)))
  }),
  route('post', 'product/scenic/save', keepers, (call) => {
    const { collection, store, body } = call
    const form = saveForm(body, blankSpot)
    const scenicName = form.scenicName.trim()
    if (!scenicName) return refuse('请输入名称')
    if (!form.level) return refuse('请输入级别')
    if (!categoriesOf(call).some(({ id }) => id === form.scenicTypeId)) return refuse('景点分类不存在或已删除')
    const namesake = collection('spots').where({ storeId: store.id, scenicName })[0]
    if (namesake && namesake.id !== body.id) return refuse(`景点“${scenicName}”已存在`)
    const saved = { ...form, scenicName, storeId: store.id }
    if (body.id === undefined) {
      collection('spots').insert(saved)
      return ok(null, '添加成功')
    }
    if (!own(call, 'spots', body.id)) return gone
    collection('spots').patch(body.id, saved)
    return ok(null, '修改成功')
  }),
  // packages and orders keep what they know of a deleted spot
  route('post', 'product/scenic/delete/:id', keepers, (call) => {
    if (!own(call, 'spots', call.params.id)) return gone
    call.collection('spots').remove(call.params.id)
    return ok(null, '删除成功')
  }),

  route('post', 'product/scenic/type/list', 'everybody', (call) => ok(categoriesOf(call))),
  route<{ scenicType?: string }>('post', 'product/scenic/type/save', keepers, (call) => {
    const scenicType = (call.body.scenicType ?? '').trim()
    if (!scenicType || scenicType.length > 20) return refuse('请输入有效的景点分类')
    if (categoriesOf(call).some((category) => category.scenicType === scenicType)) {
      return refuse(`景点分类“${scenicType}”已存在`)
    }
    call.collection('spotCategories').insert({ storeId: call.store.id, scenicType })
    return ok(null, '添加成功')
  }),
  route('post', 'product/scenic/type/delete/:id', keepers, ({ collection, store, params: { id } }) => {
    const category = collection('spotCategories').find(id)
    if (category?.storeId === 0) return refuse('系统自带的分类不能删除')
    if (category?.storeId !== store.id) return refuse('该景点分类不存在或已删除')
    if (collection('spots').where({ scenicTypeId: category.id })[0]) {
      return refuse(`“${category.scenicType}”下还有景点，不能删除`)
    }
    collection('spotCategories').remove(id)
    return ok(null, '删除成功')
  }),
]
