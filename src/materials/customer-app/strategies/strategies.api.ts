import { openPlatform } from '@/common/apis'
import { uploadTo } from '@/common/uploads'
import { codeTable, type Page, type PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'

type Id = number | ''

export const stages = codeTable([
  { code: 1, text: '备孕阶段' },
  { code: 2, text: '待产阶段' },
  { code: 3, text: '育儿阶段' },
])

export const firstLevel = 2
export const secondLevel = 3

export type StrategyCategory = {
  id: number
  categoryName: string
  /** 0 on the first level. */
  parentId: number
  level: number | string
  sort: number
  picUrl: string | null
  children?: StrategyCategory[]
}

export interface CategoryForm {
  id: Id
  level: number
  categoryName: string
  /** Of second-level categories only. */
  parentId: Id
  sort: Id
  picUrl: string | null
}

/** All of a stage, in one list. Those of the first level name the stage as their parent, and one may bear its number. */
export const loadCategories = async (stage: number) =>
  mapData(
    await openPlatform.anyCode.post<StrategyCategory[]>('quenby/raidersCategory/find', {
      parentId: stage,
      status: 1,
      isManage: 1,
    }),
    (categories) => (categories ?? []).map((one) => (Number(one.level) === firstLevel ? { ...one, parentId: 0 } : one)),
  )
export const loadCategory = async (id: number) =>
  mapData(
    await openPlatform.anyCode.get<StrategyCategory>(`quenby/raidersCategory/findById/${id}`),
    ({ categoryName, parentId, sort, picUrl, ...category }): CategoryForm => {
      const level = Number(category.level)
      return { id, level, categoryName, parentId: level === secondLevel ? parentId : '', sort, picUrl }
    },
  )
export const saveCategory = ({ level, parentId, ...form }: CategoryForm, stage: number) =>
  openPlatform.post(`quenby/raidersCategory/${form.id ? 'edit' : 'add'}`, {
    ...form,
    parentId: level === secondLevel ? parentId : stage,
  })
export const deleteCategory = (id: number) => openPlatform.del(`quenby/raidersCategory/delete/${id}`)

export interface StrategyForm {
  id: Id
  titleName: string
  /** The stage, and the categories on the way to the article. */
  categoryId: number
  categoryId1: Id
  categoryId2: Id
  picUrl: string
  content: string
}

export interface Strategy extends Pick<StrategyForm, 'titleName' | 'picUrl'> {
  id: number
  createTime: string
  studyNum: number
  favors: number
}

export type StrategyQuery = Pick<StrategyForm, 'titleName' | 'categoryId' | 'categoryId1' | 'categoryId2'>

export const loadStrategies = (query: StrategyQuery & PageRequest<'list'>) =>
  openPlatform.anyCode.post<Page<Strategy, 'list'>>('quenby/raidersArticle/find', { ...query, articleStatus: 1 })
export const loadStrategy = async (id: number) =>
  mapData(
    await openPlatform.anyCode.get<StrategyForm>(`quenby/raidersArticle/findById/${id}`),
    ({ titleName, categoryId, categoryId1, categoryId2, picUrl, content }): StrategyForm => ({
      id,
      titleName,
      categoryId,
      categoryId1,
      categoryId2,
      picUrl,
      content,
    }),
  )
export const saveStrategy = (form: StrategyForm) =>
  openPlatform.post(`quenby/raidersArticle/${form.id ? 'edit' : 'add'}`, form)
export const deleteStrategy = (id: number) => openPlatform.del(`quenby/raidersArticle/delete/${id}`)

export const uploadPicture = uploadTo('sorvane/file/img/13')
