import { erpApi } from '@/common/apis'
import { omit } from '@/core/helpers/omit'
import { mapData } from '@/core/request'
import type { PlanKind } from '../planKinds'

interface CategoryReply {
  id: number
  categoryName: string
  salaryType: number
  status: number
  categories?: CategoryReply[] | null
}

export interface Category extends Omit<CategoryReply, 'categories'> {
  /** Empty at the top. */
  parentId: number | ''
}

export interface CategoryForm extends Omit<Category, 'id' | 'salaryType'> {
  id: number | ''
  salaryType: number | ''
  /** The name of what it stands under. */
  classification: string
}

const flat = (tops: CategoryReply[]) =>
  tops.flatMap(({ categories, ...top }): Category[] => [
    { ...top, parentId: '' },
    ...(categories ?? []).map((category) => ({ ...omit(category, 'categories'), parentId: top.id })),
  ])

/** The categories of both levels, each followed by those below it. */
export async function loadCategories(kind: PlanKind) {
  const path = 'salary/getSalaryPlanCategorys'
  const trees = await erpApi.post<Record<PlanKind['categories'], CategoryReply[] | null>>(path)
  return mapData(trees, (all) => flat(all[kind.categories] ?? []))
}
export const saveCategory = (kind: PlanKind, category: CategoryForm) =>
  erpApi.post('salary/saveSalaryPlanCategory', { ...category, type: kind.type })
export const deleteCategory = (id: number) => erpApi.post('/salary/deleteSalaryPlanCategory', { id })
