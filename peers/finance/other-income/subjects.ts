import { incomePage } from '../../common/callers'
import { inGroup, outOfReach } from '../../common/organisation/access'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import type { Studio } from '../../kernel/records'
import { subjectRoots, subjectsBelow, type Subject } from '../categories'

interface SentSubject {
  id?: unknown
  parentId?: unknown
  categoryName?: string
}

/** The two trees, each from its root. Their `type` says nothing: a subject's root does. */
function treesOf(call: Call<object>, storeId: number) {
  const treeOf = (id: number) => {
    const { categoryName } = call.collection('flowCategories').find(id)!
    return [{ id, categoryName, level: 1, innerCategorys: subjectsBelow(call, id, storeId) }]
  }
  return ok({ inFlowCategorys: treeOf(subjectRoots.income), outFlowCategorys: treeOf(subjectRoots.expense) })
}

const ownSubject = ({ collection, store }: Call<SentSubject>, id: unknown) =>
  collection('flowCategories')
    .where({ storeId: store.id })
    .find((subject) => subject.id === Number(id))
const gone = refuse('该科目不存在或已删除')

/** 1 for a root. */
function levelOf(studio: Studio, { parentId }: Readonly<Subject>): number {
  const parent = studio.collection('flowCategories').find(parentId)
  return parent ? levelOf(studio, parent) + 1 : 1
}

function nameFault(call: Call<SentSubject>, parent: Readonly<Subject>, ownId?: number) {
  const categoryName = call.body.categoryName?.trim() ?? ''
  if (!categoryName) return refuse('请输入科目名称')
  if (categoryName === parent.categoryName) return refuse('科目表名称不能相同!')
  const siblings = call.collection('flowCategories').where({ parentId: parent.id, storeId: call.store.id })
  const isTaken = siblings.some((one) => one.id !== ownId && one.categoryName === categoryName)
  return isTaken ? refuse(`“${categoryName}”已存在`) : undefined
}

function add(call: Call<SentSubject>) {
  const { body, collection, store } = call
  const root = Object.values(subjectRoots).find((id) => id === Number(body.parentId))
  const parent = root ? collection('flowCategories').find(root) : ownSubject(call, body.parentId)
  if (!parent) return gone
  if (levelOf(call, parent) > 2) return refuse('最多添加三级类目!')
  const fault = nameFault(call, parent)
  if (fault) return fault
  collection('flowCategories').insert({
    storeId: store.id,
    parentId: parent.id,
    categoryName: body.categoryName!.trim(),
  })
  return ok(null, '添加成功')
}

/** Renames a subject; one of the third level may move to another of the second, in the same tree. */
function change(call: Call<SentSubject>) {
  const { body, collection } = call
  const subject = ownSubject(call, body.id)
  if (!subject) return gone
  const subjects = collection('flowCategories')
  const former = subjects.find(subject.parentId)!
  const parent = body.parentId ? ownSubject(call, body.parentId) : former
  if (!parent) return gone
  if (parent !== former && (levelOf(call, subject) < 3 || parent.parentId !== former.parentId))
    return refuse('该科目不能移到所选类目下')
  const fault = nameFault(call, parent, subject.id)
  if (fault) return fault
  subjects.patch(subject.id, { categoryName: body.categoryName!.trim(), parentId: parent.id })
  return ok(null, '修改成功')
}

/** Money that is filed under it keeps its name. */
function remove(call: Call<SentSubject>) {
  const subject = ownSubject(call, call.body.id)
  if (!subject) return gone
  const subjects = call.collection('flowCategories')
  if (subjects.where({ parentId: subject.id }).length) return refuse('请先删除该类别下的子分类后再来删除此类别!')
  subjects.remove(subject.id)
  return ok(null, '删除成功')
}

const path = 'sorvane/guest/payment'

export const subjectEndpoints = [
  route('post', `${path}/getCategorys`, incomePage, (call) => treesOf(call, call.store.id)),
  route('post', `${path}/getNewCategorys`, incomePage, (call) => {
    const store = inGroup(call, call.body.storeId)
    return store ? treesOf(call, store.id) : outOfReach()
  }),
  route<SentSubject>('post', `${path}/addCategory`, incomePage, add),
  route<SentSubject>('post', `${path}/updateCategory`, incomePage, change),
  route<SentSubject>('post', `${path}/deleteCategory`, incomePage, remove),
]
