import { own, outOfReach, reach } from '../../common/organisation/access'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows } from '../../kernel/lists'
import { counterDesigner } from '../pages'

const gone = refuse('该分类不存在或已删除')

const classesOf = ({ collection }: Pick<Call, 'collection'>, storeId: number) =>
  collection('collectClasses')
    .where({ storeId })
    .toSorted((one, other) => one.sort - other.sort)

interface ClassForm {
  id: number | null
  classifyName: string
  status: number
}

function refusalOf(call: Pick<Call, 'collection' | 'store'>, { id, classifyName }: ClassForm) {
  const name = String(classifyName ?? '').trim()
  if (!name) return refuse('分类名称不能为空！')
  const isTaken = classesOf(call, call.store.id).some((one) => one.classifyName === name && one.id !== Number(id))
  return isTaken ? refuse('已有同名的分类') : undefined
}

export const collectClassEndpoints = [
  route('post', 'orderCollect/classifyList', 'everybody', (call) => {
    const store = reach(call, call.body.storeId)
    if (!store) return outOfReach()
    return ok(filterRows(classesOf(call, store.id), call.body, { classifyName: true, status: true }))
  }),
  route<ClassForm>('post', 'orderCollect/addClassify', counterDesigner, (call) => {
    const refusal = refusalOf(call, { ...call.body, id: null })
    if (refusal) return refusal
    const sort = Math.max(0, ...classesOf(call, call.store.id).map((one) => one.sort)) + 1
    const { classifyName, status } = call.body
    call.collection('collectClasses').insert({
      storeId: call.store.id,
      classifyName: classifyName.trim(),
      status: Number(status),
      sort,
    })
    return ok(null, '添加成功')
  }),
  route<ClassForm[]>('post', 'orderCollect/updClassify', counterDesigner, (call) => {
    const forms = Array.isArray(call.body) ? call.body : []
    if (!forms.length || forms.some(({ id }) => !own(call, 'collectClasses', id))) return gone
    const refusal = forms.map((form) => refusalOf(call, form)).find(Boolean)
    if (refusal) return refusal
    for (const { id, classifyName, status } of forms) {
      call.collection('collectClasses').patch(id, { classifyName: classifyName.trim(), status: Number(status) })
    }
    return ok(null, '修改成功')
  }),
  route<{ sortList?: { id: number; sort: number }[] }>('post', 'orderCollect/sortClassify', counterDesigner, (call) => {
    for (const { id, sort } of call.body.sortList ?? []) {
      if (own(call, 'collectClasses', id)) call.collection('collectClasses').patch(id, { sort: Number(sort) })
    }
    return ok()
  }),
  route('post', 'orderCollect/delClassify', counterDesigner, (call) => {
    const found = own(call, 'collectClasses', call.body.id)
    if (!found) return gone
    for (const { id } of call.collection('collections').where({ classifyId: found.id })) {
      call.collection('collections').patch(id, { classifyId: 0 })
    }
    call.collection('collectClasses').remove(found.id)
    return ok()
  }),
]
