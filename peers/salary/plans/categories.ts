import { planTypes } from '../../../facts/salary'
import { own } from '../../common/organisation/access'
import type { SalaryCategory } from '../../common/salary/plans'
import { ok, refuse, route, type Answer, type Call } from '../../kernel/endpoint'
import type { Studio } from '../../kernel/records'
import { plansPage } from './menu'
import { removePlansOf, usersOf } from './uses'

type Category = Readonly<SalaryCategory>
interface SentCategory {
  id?: unknown
  parentId?: unknown
  type?: unknown
  categoryName?: string
  salaryType?: unknown
  status?: unknown
}

const categories = ({ collection }: Studio) => collection('salaryCategories')
export const categoryGone = refuse('该类别不存在或已删除')

/** Of both levels, each top one followed by those below it. */
export const categoriesOf = (studio: Studio, storeId: number, type: number): Category[] =>
  categories(studio)
    .where({ storeId, type, parentId: 0 })
    .flatMap((top) => [top, ...categories(studio).where({ parentId: top.id })])

function treeOf(call: Call, type: number) {
  const tops = categories(call).where({ storeId: call.store.id, type, parentId: 0 })
  return tops.map((top) => ({ ...top, categories: categories(call).where({ parentId: top.id }) }))
}

/** What is typed, or why it can't be kept. Plans are chosen by the names of their categories, so each has its own. */
function readForm(call: Call<SentCategory>, type: number, edited?: Category) {
  const { body, store } = call
  const categoryName = body.categoryName?.trim()
  if (!categoryName) return '请输入类别名称'
  if (!['0', '1'].includes(String(body.salaryType))) return '请选择提成类型'
  const [namesake] = categories(call).where({ storeId: store.id, type, categoryName })
  if (namesake && namesake !== edited) return `类别“${categoryName}”已存在`
  return { categoryName, salaryType: Number(body.salaryType), status: Number(body.status ?? 1) }
}

function add(call: Call<SentCategory>): Answer {
  const { body, store } = call
  const parent = body.parentId ? own(call, 'salaryCategories', body.parentId) : undefined
  if (body.parentId && !parent) return categoryGone
  const type = Number(body.type)
  if (!Object.values<number>(planTypes).includes(type)) return refuse('类别不正确')
  if (parent && (parent.parentId || parent.type !== type)) return refuse('最多添加两级类别')
  const form = readForm(call, type)
  if (typeof form === 'string') return refuse(form)
  categories(call).insert({ ...form, storeId: store.id, type, parentId: parent?.id ?? 0 })
  return ok(null, '保存成功')
}

function change(call: Call<SentCategory>): Answer {
  const category = own(call, 'salaryCategories', call.body.id)
  if (!category) return categoryGone
  const form = readForm(call, category.type, category)
  if (typeof form === 'string') return refuse(form)
  // a plan is of its category's type: one with a rate has no steps
  if (form.salaryType !== category.salaryType) {
    const [user] = usersOf(call, category)
    if (user) return refuse(`提成方案“${user.planName}”正在使用该类别的方案，不能修改类型`)
    removePlansOf(call, category)
  }
  categories(call).patch(category.id, form)
  return ok(null, '保存成功')
}

function remove(call: Call): Answer {
  const category = own(call, 'salaryCategories', call.body.id)
  if (!category) return categoryGone
  if (categories(call).where({ parentId: category.id }).length) return refuse('请先删除该类别下的子类别')
  const [user] = usersOf(call, category)
  if (user) return refuse(`提成方案“${user.planName}”正在使用该类别的方案，不能删除`)
  removePlansOf(call, category)
  categories(call).remove(category.id)
  return ok(null, '删除成功')
}

export const categoryEndpoints = [
  route('post', 'salary/getSalaryPlanCategorys', plansPage, (call) =>
    ok({
      achivementCategorys: treeOf(call, planTypes.performance),
      pieceCategorys: treeOf(call, planTypes.pieces),
      fullAmountCategorys: treeOf(call, planTypes.reward),
    }),
  ),
  route<SentCategory>('post', 'salary/saveSalaryPlanCategory', plansPage, (call) =>
    call.body.id ? change(call) : add(call),
  ),
  route('post', 'salary/deleteSalaryPlanCategory', plansPage, remove),
]
