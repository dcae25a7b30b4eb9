import { inGroup } from '../../common/organisation/access'
import { ok, refuse, route } from '../../kernel/endpoint'
import type { ModuleShare } from './records'

const modules = ['客资管理', '订单管理', '摄控档期', '产品套系', '会员卡'].map((name, index) => ({
  id: index + 1,
  name,
}))

export const moduleShareEndpoints = [
  route('get', 'sorvane/moduleShare/list', '/moduleShare', (call) =>
    ok(
      modules.map(({ id, name }) => {
        const [share] = call.collection('moduleShares').where({ storeId: call.store.id, moduleId: id })
        // a store that has left the group, or is deleted, would keep the others from being saved
        const lines = (share?.lines ?? []).filter(({ storeId }) => inGroup(call, storeId))
        const storeNames = new Set(lines.map(({ storeId }) => call.collection('stores').find(storeId)?.name))
        // the page knows the sharing stores under this name
        return { id, name, lines, departmentName: [...storeNames].join('、') }
      }),
    ),
  ),
  route<{ id?: number; lines?: Partial<ModuleShare['lines'][number]>[] }>(
    'post',
    'sorvane/moduleShare/save',
    'moduleShare_edit',
    (call) => {
      const { collection, store, body } = call
      const shared = modules.find(({ id }) => id === Number(body.id))
      if (!shared) return refuse('该业务模块不存在')
      // a line that is still being filled in shares nothing
      const lines = (body.lines ?? []).flatMap(({ typeId, storeId }) =>
        storeId && typeof typeId === 'number' ? { typeId, storeId: Number(storeId) } : [],
      )
      if (lines.some(({ storeId }) => storeId === store.id || !inGroup(call, storeId))) {
        return refuse('只能共享给本集团的其他门店')
      }
      collection('moduleShares').upsert({ storeId: store.id, moduleId: shared.id }, { lines })
      return ok()
    },
  ),
]
