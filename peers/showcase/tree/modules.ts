import { own, outOfReach, reach } from '../../common/organisation/access'
import type { Store } from '../../common/organisation/records'
import { ok, refuse, route, type Call, type Fields } from '../../kernel/endpoint'
import { mergeForm, saveForm } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'
import { caseScreens, counterDesigner, designers, siteDesigner } from '../pages'
import { copyModules } from './copying'
import { blankModule, type ModuleRecord, type ShowcaseName } from './records'
import { removeModule } from './removal'

type Module = Readonly<ModuleRecord>

/** In a query: hidden ones too. */
const withHidden = 2
const mostShownOnSite = 3
const gone = refuse('该模块不存在或已删除')

const modulesOf = ({ collection }: Studio, fields: Partial<ModuleRecord>) =>
  collection('showcaseModules')
    .where(fields)
    .toSorted((one, other) => other.isHomePage - one.isHomePage || one.sort - other.sort)

export const asked = (rows: readonly Module[], { status }: Fields) =>
  rows.filter((row) => Number(status) === withHidden || row.status === 1)

function firstAbove(studio: Studio, module: Module): Module {
  const above = studio.collection('showcaseModules').find(module.parentId)
  return above ? firstAbove(studio, above) : module
}
/** Whether a module's page lists cases; the pages above it list modules. */
export const holdsCases = (studio: Studio, module: Module) => firstAbove(studio, module).moduleStorey === module.level

function rowOf(module: Module) {
  const { id, parentId, showcase: _, originId: __, ...fields } = module
  return { ...fields, moduleId: id, parentId: parentId || '' }
}

interface Node {
  moduleId: number
  moduleName: string
  secModuleMapList: Node[] | null
  lastModule: number
}
function treeOf(studio: Studio, storeId: number, showcase: ShowcaseName, parentId = 0): Node[] {
  return modulesOf(studio, { storeId, showcase, parentId }).map((module) => {
    const below = treeOf(studio, storeId, showcase, module.id)
    return {
      moduleId: module.id,
      moduleName: module.moduleName,
      secModuleMapList: below.length ? below : null,
      lastModule: holdsCases(studio, module) ? 1 : 0,
    }
  })
}

const shownOnSite = (call: Call, store: Readonly<Store>, except?: Module) =>
  modulesOf(call, { storeId: store.id, showcase: 'site', parentId: 0, status: 1 }).filter(
    ({ id, isHomePage }) => !isHomePage && id !== except?.id,
  ).length
const isOneTooMany = (call: Call, { status }: { status?: unknown }, except?: Module) =>
  Number(status) === 1 && shownOnSite(call, call.store, except) >= mostShownOnSite
const tooMany = refuse('除首页和我的外 最多显示三个模块')

/** Of the modules below the first level, in characters. */
const longestTitle = { counter: 16, site: 10 }
const longestFirstTitle = 7

/** What a form lacks for a module of the first level, or for one below. What was there before passes until it is changed. */
function refusalOf(showcase: ShowcaseName, isFirst: boolean, form: Partial<typeof blankModule>, before?: Module) {
  const isNew = (field: keyof typeof blankModule) => field in form && form[field] !== before?.[field]
  const title = String(form.moduleName ?? '').trim()
  if (!isFirst && isNew('coverUrl') && !form.coverUrl) return refuse('请选择封面图！')
  if (isFirst && !before && showcase === 'site' && !form.iconUrl) return refuse('请添加模块图标！')
  if (isFirst && showcase === 'counter' && isNew('moduleNameEn') && !form.moduleNameEn) return refuse('请输入标题英文')
  if (!isNew('moduleName')) return undefined
  if (!title) return refuse(isFirst ? '请输入模块标题' : '请输入分类标题！')
  if (!isFirst) {
    const longest = longestTitle[showcase]
    return title.length > longest ? refuse(`案例标题限制${longest}位`) : undefined
  }
  if (showcase === 'site') return /^.{2,3}$/u.test(title) ? undefined : refuse('模块的标题应该为2-3个字符')
  return !before && title.length > longestFirstTitle ? refuse(`长度 ${longestFirstTitle} 个字符`) : undefined
}

function add(call: Call, showcase: ShowcaseName, parent?: Module) {
  const { collection, store, body } = call
  const form = saveForm(body, blankModule)
  const refusal = refusalOf(showcase, !parent, form)
  if (refusal) return refusal
  if (!parent && ![1, 2, 3].includes(Number(form.moduleStorey))) return refuse('请选择模块层级')
  if (parent && holdsCases(call, parent)) return refuse('该模块的页面展示案例，不能添加分类')
  const siblings = modulesOf(call, { storeId: store.id, showcase, parentId: parent?.id ?? 0 })
  collection('showcaseModules').insert({
    ...form,
    storeId: store.id,
    showcase,
    parentId: parent?.id ?? 0,
    level: (parent?.level ?? 0) + 1,
    sort: Math.max(0, ...siblings.map(({ sort }) => sort)) + 1,
    isHomePage: 0,
    originId: 0,
  })
  return ok()
}

/** Saves what a form names. Its place among the others is changed by sorting alone. */
function edit(call: Call, showcase: ShowcaseName) {
  const module = own(call, 'showcaseModules', call.body.moduleId)
  if (module?.showcase !== showcase) return gone
  const form = mergeForm<typeof blankModule>(call.body, Object.keys(blankModule) as (keyof typeof blankModule)[])
  const refusal = refusalOf(showcase, !module.parentId, form, module)
  if (refusal) return refusal
  const isTab = showcase === 'site' && !module.parentId && !module.isHomePage
  if (isTab && module.status !== 1 && isOneTooMany(call, form, module)) return tooMany
  call.collection('showcaseModules').patch(module.id, { ...form, moduleStorey: module.moduleStorey })
  return ok()
}

/** The first level of a store's showcase. */
const listFirst = (showcase: ShowcaseName) => (call: Call) => {
  const store = reach(call, call.body.storeId)
  if (!store) return outOfReach()
  const rows = modulesOf(call, { storeId: store.id, showcase, parentId: 0 })
  // the site's designer always gets all of them
  return ok((showcase === 'site' ? rows : asked(rows, call.body)).map(rowOf))
}

export const moduleEndpoints = [
  route('post', 'orderModule/getFirstList', 'everybody', listFirst('counter')),
  route('post', 'websiteModule/getFirstList', 'everybody', listFirst('site')),
  route('get', 'orderModule/getModuleTree', caseScreens, (call) => ok(treeOf(call, call.store.id, 'counter'))),
  route('get', 'websiteModule/getModuleTree', caseScreens, (call) => ok(treeOf(call, call.store.id, 'site'))),
  route('post', 'orderModule/getOrderModuleByParentId', 'everybody', (call) => {
    const parent = own(call, 'showcaseModules', call.body.moduleId)
    return parent ? ok(asked(modulesOf(call, { parentId: parent.id }), call.body).map(rowOf)) : gone
  }),
  route('post', 'orderModule/add', counterDesigner, (call) => {
    if (!call.body.parentId) return add(call, 'counter')
    const parent = own(call, 'showcaseModules', call.body.parentId)
    return parent?.showcase === 'counter' ? add(call, 'counter', parent) : gone
  }),
  route('post', 'websiteModule/add', siteDesigner, (call) =>
    isOneTooMany(call, { status: 1, ...call.body }) ? tooMany : add(call, 'site'),
  ),
  route('post', 'websiteModule/addGroup', siteDesigner, (call) => {
    const parent = own(call, 'showcaseModules', call.body.parentId)
    return parent?.showcase === 'site' ? add(call, 'site', parent) : gone
  }),
  route('post', 'orderModule/edit', counterDesigner, (call) => edit(call, 'counter')),
  route('post', 'websiteModule/edit', siteDesigner, (call) => edit(call, 'site')),
  route('post', 'orderModule/delete', designers, (call) => {
    const module = own(call, 'showcaseModules', call.body.moduleId)
    if (!module) return gone
    if (module.isHomePage) return refuse('首页模块不能删除')
    removeModule(call, module.id)
    return ok()
  }),
  route<{ sortList?: { id: number; sort: number }[] }>('post', 'orderModule/sort', designers, (call) => {
    for (const { id, sort } of call.body.sortList ?? []) {
      if (own(call, 'showcaseModules', id)) call.collection('showcaseModules').patch(id, { sort: Number(sort) })
    }
    return ok()
  }),
  route('post', 'orderModule/syncOrderModule', designers, (call) => {
    const { sourceStoreId, targetStoreId, syncType } = call.body
    const source = reach(call, sourceStoreId)
    const target = reach(call, targetStoreId)
    if (!source || !target || !targetStoreId) return outOfReach()
    if (source.id === target.id) return refuse('请选择其他门店')
    copyModules(call, source, target, String(syncType) === '2' ? 'site' : 'counter')
    return ok()
  }),
]
