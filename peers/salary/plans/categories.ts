import { ok, refuse, route, type Answer, type Call } from '../../kernel/endpoint'
import type { Studio } from '../../kernel/records'
import { own } from '../../common/organisation/access'
import { planTypes, type SalaryCategory } from '../../common/salary/plans'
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

function save(call: Call<SentCategory>): Answer {
  const { body, store } = call
  const edited = body.id ? own(call, 'salaryCategories', body.id) : undefined
  const parent = !body.id && body.parentId ? own(call, 'salaryCategories', body.parentId) : undefined
  if ((body.id && !edited) || (!body.id && body.parentId && !parent)) return categoryGone
  const type = edited?.type ?? Number(body.type)
  if (!Object.values<number>(planTypes).includes(type)) return refuse('类别不正确')
  if (parent && (parent.parentId || parent.type !== type)) return refuse('最多添加两级类别')
  const categoryName = body.categoryName?.trim()
  if (!categoryName) return refuse('请输入类别名称')
  if (!['0', '1'].includes(String(body.salaryType))) return refuse('请选择提成类型')
  // a plan is of its category's type: one with a rate has no steps
  const isRetyped = edited && edited.salaryType !== Number(body.salaryType)
  const [user] = isRetyped ? usersOf(call, edited) : []
  if (user) return refuse(`提成方案“${user.planName}”正在使用该类别的方案，不能修改类型`)
  // plans are chosen by the names of their categories
  const namesake = categories(call).where({ storeId: store.id, type, categoryName })[0]
  if (namesake && namesake !== edited) return refuse(`类别“${categoryName}”已存在`)
  if (isRetyped) removePlansOf(call, edited)
  const parentId = edited?.parentId ?? parent?.id ?? 0
  const fields = { categoryName, salaryType: Number(body.salaryType), status: Number(body.status ?? 1) }
  categories(call).save({ id: edited?.id, storeId: store.id, type, parentId, ...fields } as SalaryCategory)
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
  route<SentCategory>('post', 'salary/saveSalaryPlanCategory', plansPage, save),
  route('post', 'salary/deleteSalaryPlanCategory', plansPage, remove),
]
