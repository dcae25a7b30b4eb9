import { own } from '../../common/organisation/access'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { momentText } from '../../kernel/moments'
import { caseRow } from './cases'

/** Of a class that isn't in use nothing is shown; without a class it stands by itself. */
const isInUse = (call: Call, classifyId: number) => !classifyId || own(call, 'collectClasses', classifyId)?.status === 1

export const collectingEndpoints = [
  /** What was collected at the store's counter, the latest first, as far as customers may still see it. */
  route('get', 'orderCollect/getCollectList', 'everybody', (call) => {
    const list = call
      .collection('collections')
      .where({ storeId: call.store.id })
      .toReversed()
      .flatMap(({ id, caseId, classifyId, createTime }) => {
        const record = call.collection('showcaseCases').find(caseId)
        if (record?.status !== 1 || !isInUse(call, classifyId)) return []
        return { id, classifyId, createTime, caseInfo: caseRow(call, record) }
      })
    return ok({ list, canDelete: call.clerk.orderSystemDelScheme })
  }),
  /** Once in each class. */
  route('post', 'orderCollect/addCollect', 'everybody', (call) => {
    const record = own(call, 'showcaseCases', call.body.caseId)
    if (record?.status !== 1) return refuse('该案例不存在或已删除')
    const classifyId = Number(call.body.classifyId) || 0
    if (!isInUse(call, classifyId)) return refuse('该分类不存在或已停用')
    const entry = { storeId: call.store.id, caseId: record.id, classifyId }
    const collections = call.collection('collections')
    if (!collections.where(entry).length) {
      collections.insert({ ...entry, clerkId: call.clerk.id, createTime: momentText() })
    }
    return ok(null, '已收藏')
  }),
  route('post', 'orderCollect/delCollect', 'everybody', (call) => {
    if (call.clerk.orderSystemDelScheme !== 1) return refuse('您没有删除收藏的权限，请联系店长')
    const found = own(call, 'collections', call.body.id)
    if (found) call.collection('collections').remove(found.id)
    return ok(null, '已取消收藏')
  }),
]
