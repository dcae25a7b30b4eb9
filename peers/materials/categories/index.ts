import { categoryTypes } from '../../../facts/content'
import type { Area } from '../../common/area'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, pageOf, saveForm } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import { categoriesOf, type ContentCategory } from './records'
import { seedCategories } from './seed'

export { categoriesOf, categoryNameOf } from './records'

const page = '/contentCategory'
const gone = refuse('该分类不存在或已删除')
type Category = Readonly<ContentCategory>

/** Each is followed by those below it, so that a page of the list mostly holds them together. */
const inTreeOrder = (categories: Category[], parentId = 0): Category[] =>
  categories
    .filter((category) => category.parentId === parentId)
    .flatMap((category) => [category, ...inTreeOrder(categories, category.id)])

const blank = {
  parentId: 0,
  categoryName: '',
  categoryType: categoryTypes.article as ContentCategory['categoryType'],
  iconUrl: '',
  iconActivateUrl: '',
}

function save(call: Call, stored?: Category) {
  const categories = call.collection('contentCategories')
  const form = saveForm(call.body, blank)
  const categoryName = form.categoryName.trim()
  const { parentId, categoryType } = stored ?? { ...form, parentId: Number(form.parentId) }
  if (!categoryName) return refuse('请输入分类名称')
  if (!Object.values(categoryTypes).includes(categoryType)) return refuse('分类类型不正确')
  const isPlaced = !parentId || categories.find(parentId)?.categoryType === categoryType
  if (!isPlaced || (parentId && categoryType !== categoryTypes.poster)) return refuse('上级分类不存在')
  const namesakes = categories.where({ categoryName, categoryType, parentId })
  if (namesakes.some(({ id }) => id !== stored?.id)) return refuse('该分类已存在')
  const fields = { ...form, categoryName, categoryType, parentId }
  if (stored) categories.patch(stored.id, fields)
  else {
    const sort = 1 + Math.max(0, ...categories.all().map((category) => category.sort))
    categories.insert({ ...fields, sort, createTime: momentText() })
  }
  return ok()
}

function obstacleTo({ collection }: Call, { id }: Category) {
  if (collection('contentCategories').where({ parentId: id }).length) return '请先删除它的子分类'
  const isInUse =
    collection('studioVideos').where({ categoryId: id }).length ||
    collection('posters').where({ categoryId1: id }).length ||
    collection('posters').where({ categoryId2: id }).length
  return isInUse ? '该分类下还有内容，不能删除' : undefined
}

const endpoints = [
  route('post', 'studio/category/list', page, (call) => {
    const { categoryType = categoryTypes.article } = call.body as Partial<ContentCategory>
    const categories = inTreeOrder(categoriesOf(call, categoryType))
    return ok(pageOf(filterRows(categories, call.body, { categoryName: true }), call.body))
  }),
  route('get', 'studio/category/detail/:id', page, ({ collection, params }) => {
    const category = collection('contentCategories').find(params.id)
    return category ? ok(category) : gone
  }),
  route('post', 'studio/category/save', page, (call) => save(call)),
  route('post', 'studio/category/update', page, (call) => {
    const category = call.collection('contentCategories').find(call.body.id)
    return category ? save(call, category) : gone
  }),
  route('get', 'studio/category/delete/:id', page, (call) => {
    const category = call.collection('contentCategories').find(call.params.id)
    if (!category) return gone
    const obstacle = obstacleTo(call, category)
    if (obstacle) return refuse(obstacle)
    call.collection('contentCategories').remove(category.id)
    return ok()
  }),
]

/** The operator keeps them for all stores. */
export const contentCategories: Area = {
  name: 'contentCategories',
  seeds: { categories: seedCategories },
  menu: [{ directory: '素材', name: '内容分类', url: page, roles: 'operator' }],
  endpoints: { openPlatform: endpoints },
}
