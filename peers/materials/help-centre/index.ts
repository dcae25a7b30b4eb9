import type { Area } from '../../common/area'
import { contentTeam } from '../../common/callers'
import { filmsIn } from '../../common/films'
import { allowed } from '../../common/organisation/access'
import { ok, refuse, route } from '../../kernel/endpoint'
import { filterRows, flagOf, nest, pageOf, saveForm } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import type { HelpEntry } from './records'
import { seedHelpCategories, seedHelpEntries } from './seed'

const page = '/helpCenter'
const deepest = 3
const entryGone = refuse('该内容不存在或已删除')
const categoryGone = refuse('该分类不存在或已删除')

const pathOf = ({ categoryId1, categoryId2, categoryId3 }: HelpEntry) => [categoryId1, categoryId2, categoryId3]
const isBelow = (entry: HelpEntry, id: number) => pathOf(entry).map(Number).includes(Number(id))
const conditions = { title: true, productType: true, isShow: true, categoryId: isBelow } as const
/** The newest first. */
const entriesOf = ({ collection }: Studio) => collection('helpEntries').all().toReversed()
const shownEntriesOf = (studio: Studio) => entriesOf(studio).filter(({ isShow }) => isShow === 1)

/** The categories with the entries that are filed right there. */
function treeOf({ collection }: Studio, entries: Readonly<HelpEntry>[], parentId = 0): object[] {
  return collection('helpCategories')
    .where({ parentId })
    .map(({ id, categoryName }) => ({
      id,
      categoryName,
      centers: entries.flatMap((entry) =>
        pathOf(entry).findLast(Boolean) === id ? { id: entry.id, title: entry.title } : [],
      ),
      children: treeOf({ collection }, entries, id),
    }))
}

function withNames({ collection }: Studio, entry: Readonly<HelpEntry>) {
  const [one, two, three] = pathOf(entry).map((id) => collection('helpCategories').find(id)?.categoryName ?? '')
  return { ...entry, categoryName1: one, categoryName2: two, categoryName3: three }
}

const blankEntry = {
  categoryId1: '' as number | '',
  categoryId2: '' as number | '',
  categoryId3: '' as number | '',
  title: '',
  productType: '' as number | '',
  isShow: 1,
  content: '',
  videos: '',
}
const faultOf = ({ title, categoryId1, productType, content }: typeof blankEntry) =>
  title && categoryId1 && productType && content ? undefined : refuse('请填写分类、产品类别、标题和内容')

const levelOf = ({ collection }: Studio, id: number): number =>
  id ? 1 + levelOf({ collection }, collection('helpCategories').find(id)!.parentId) : 0

function removeBranch(studio: Studio, id: number) {
  for (const below of studio.collection('helpCategories').where({ parentId: id })) removeBranch(studio, below.id)
  for (const entry of studio.collection('helpEntries').all()) {
    if (isBelow(entry, id)) studio.collection('helpEntries').remove(entry.id)
  }
  studio.collection('helpCategories').remove(id)
}

const path = (name: string) => `sorvane/helpCenter/${name}`

const entryEndpoints = [
  route('post', path('getAllCategoryListA'), contentTeam, (call) => ok(treeOf(call, entriesOf(call)))),
  route('post', path('getAllCategoryListB'), page, (call) => ok(treeOf(call, shownEntriesOf(call)))),
  route('post', path('getListByCategoryIdA'), contentTeam, (call) =>
    ok(filterRows(entriesOf(call), call.body, conditions).map((entry) => withNames(call, entry))),
  ),
  route('post', path('getListByCategoryIdB'), 'everybody', (call) => {
    const found = filterRows(shownEntriesOf(call), call.body, conditions)
    return ok(pageOf(found, { pageSize: found.length, ...call.body }))
  }),
  route('post', path('getHelpCenterInfo'), 'everybody', (call) => {
    const entry = call.collection('helpEntries').find(call.body.id)
    if (!entry || (entry.isShow !== 1 && !allowed(call, contentTeam))) return entryGone
    return ok({ ...withNames(call, entry), videoList: filmsIn(call, entry.videos) })
  }),
  route('post', path('addHelpCenter'), contentTeam, ({ collection, body }) => {
    const form = saveForm(body, blankEntry)
    const fault = faultOf(form)
    if (!fault) collection('helpEntries').insert({ ...form, updateTime: momentText() })
    return fault ?? ok()
  }),
  route('post', path('updateHelpCenter'), contentTeam, ({ collection, body }) => {
    const entry = collection('helpEntries').find(body.id)
    if (!entry) return entryGone
    const form = saveForm(body, blankEntry)
    const fault = faultOf(form)
    if (!fault) collection('helpEntries').patch(entry.id, { ...form, updateTime: momentText() })
    return fault ?? ok()
  }),
  route('post', path('updateShow'), contentTeam, ({ collection, body }) => {
    const entry = collection('helpEntries').find(body.id)
    if (!entry) return entryGone
    collection('helpEntries').patch(entry.id, { isShow: flagOf(body.isShow) })
    return ok()
  }),
  route('post', path('deleteHelpCenter'), contentTeam, ({ collection, body }) => {
    if (!collection('helpEntries').find(body.id)) return entryGone
    collection('helpEntries').remove(body.id)
    return ok()
  }),
]

interface CategoryForm {
  id?: number
  parentId?: number
  categoryName?: string
}

/** Why a category can't be called so: below the same one, each name stands for one. */
function refusalOf({ collection }: Studio, parentId: number, categoryName: string, id?: number) {
  if (!categoryName) return refuse('分类名称不能为空')
  const namesakes = collection('helpCategories').where({ parentId, categoryName })
  return namesakes.some((one) => one.id !== id) ? refuse('已有同名的分类') : undefined
}

const categoryEndpoints = [
  route('post', path('getCategoryList'), page, ({ collection }) =>
    ok(nest(collection('helpCategories').all(), 'children')),
  ),
  route<CategoryForm>('post', path('addCategory'), contentTeam, (call) => {
    const categories = call.collection('helpCategories')
    const { parentId = 0 } = call.body
    const categoryName = call.body.categoryName?.trim() ?? ''
    if (parentId && !categories.find(parentId)) return categoryGone
    if (levelOf(call, parentId) >= deepest) return refuse('最多添加三级分类')
    const refusal = refusalOf(call, parentId, categoryName)
    if (!refusal) categories.insert({ parentId, categoryName })
    return refusal ?? ok()
  }),
  route<CategoryForm>('post', path('updateCategory'), contentTeam, (call) => {
    const category = call.collection('helpCategories').find(call.body.id)
    if (!category) return categoryGone
    const categoryName = call.body.categoryName?.trim() ?? ''
    const refusal = refusalOf(call, category.parentId, categoryName, category.id)
    if (!refusal) call.collection('helpCategories').patch(category.id, { categoryName })
    return refusal ?? ok()
  }),
  route<CategoryForm>('post', path('deleteCategory'), contentTeam, (call) => {
    const category = call.collection('helpCategories').find(call.body.id)
    if (!category) return categoryGone
    removeBranch(call, category.id)
    return ok()
  }),
]

/** What the operator's content team explains to all stores. */
export const helpCentre: Area = {
  name: 'helpCentre',
  seeds: { categories: seedHelpCategories, entries: seedHelpEntries },
  menu: [{ directory: '素材', name: '帮助中心', url: page, roles: 'everybody' }],
  endpoints: { storeApi: [...entryEndpoints, ...categoryEndpoints] },
}
