import { costType } from '../../../facts/codes'
import { rewardTypes } from '../../../facts/salary'
import { notAllowed, own } from '../../common/organisation/access'
import { ok, refuse, route } from '../../kernel/endpoint'
import { isKeeper, rewardPage } from './endpoints'

const types = [...Object.values(rewardTypes), costType]

/** The reasons and costs that each store keeps for itself. */
export const entryEndpoints = [
  route('get', 'rewardPunishment/dict/list/:type', rewardPage, ({ collection, store, params }) =>
    ok(
      collection('rewardDicts')
        .where({ storeId: store.id, type: Number(params.type) })
        .map(({ id, name }) => ({ id, name })),
    ),
  ),
  route('post', 'rewardPunishment/dict/save', rewardPage, (call) => {
    if (!isKeeper(call)) return notAllowed()
    const { collection, store, body } = call
    const entry = { storeId: store.id, type: Number(body.type), name: String(body.name ?? '').trim() }
    if (!entry.name || !types.includes(entry.type)) return refuse('请输入添加内容')
    if (collection('rewardDicts').where(entry).length) return refuse('该内容已存在')
    collection('rewardDicts').insert(entry)
    return ok(null, '添加成功')
  }),
  route('get', 'rewardPunishment/dict/delete/:id', rewardPage, (call) => {
    if (!isKeeper(call)) return notAllowed()
    const entry = own(call, 'rewardDicts', call.params.id)
    if (!entry) return refuse('该内容不存在或已删除')
    call.collection('rewardDicts').remove(entry.id)
    return ok(null, '删除成功')
  }),
]
