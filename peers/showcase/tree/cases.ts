import { own, outOfReach, reach } from '../../common/organisation/access'
import { ok, refuse, route, type Call, type Fields } from '../../kernel/endpoint'
import { filterRows, mentions, mergeForm, pageOf, saveForm } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { caseLibrary, caseScreens, designers } from '../pages'
import { copyCase } from './copying'
import { holdsCases } from './modules'
import { blankCase, type CaseRecord, type ModuleRecord, type ShowcaseName } from './records'
import { removeCase } from './removal'

type Case = Readonly<CaseRecord>
interface ModuleRef {
  moduleId: number
}

const withHidden = 2
const longestTitle = 16
const gone = refuse('该案例不存在或已删除')

const share = (part: number, whole: number) => `${whole ? Math.round((part / whole) * 1000) / 10 : 0}%`

export function caseRow({ collection }: Studio, stored: Case) {
  const { viewNum, labelIds, originId: _, ...record } = stored
  const modules = collection('casePlaces')
    .where({ caseId: record.id })
    .flatMap(({ moduleId }) => collection('showcaseModules').find(moduleId) ?? [])
  const inShowcase = (name: ShowcaseName) =>
    modules.flatMap(({ showcase, id, moduleName }) => (showcase === name ? { moduleId: id, moduleName } : []))
  const collectNum = collection('collections').where({ caseId: record.id }).length
  return {
    ...record,
    moduleVoList: inShowcase('counter'),
    websiteModuleVoList: inShowcase('site'),
    orderLabelVoList: labelIds.flatMap((id) => {
      const label = collection('caseLabels').find(id)
      return label ? { id, labelName: label.labelName, labelClassId: label.labelClassId } : []
    }),
    collectNum,
    collectRatio: share(collectNum, viewNum),
    saveRatio: share(record.saveNum, viewNum),
    websiteCollectRatio: share(record.websiteCollectNum, viewNum),
  }
}

export function placeIn({ collection }: Studio, caseId: number, moduleId: number) {
  const places = collection('casePlaces')
  if (places.where({ caseId, moduleId }).length) return
  const sort = Math.max(-1, ...places.where({ moduleId }).map((place) => place.sort)) + 1
  places.insert({ caseId, moduleId, sort })
}

const idsOf = (chosen: unknown) =>
  Array.isArray(chosen) ? (chosen as ModuleRef[]).map(({ moduleId }) => Number(moduleId)) : []

/** A colleague may have deleted a module meanwhile; another one shows no cases, or none any more. */
function whyNotPlaced(call: Call, { moduleVoList, websiteModuleVoList }: Fields, caseId?: number) {
  const places = call.collection('casePlaces')
  for (const [showcase, chosen] of [
    ['counter', moduleVoList],
    ['site', websiteModuleVoList],
  ]) {
    for (const moduleId of idsOf(chosen)) {
      const module = own(call, 'showcaseModules', moduleId)
      if (!module || module.showcase !== showcase) return refuse('所选的展示模块不存在或已删除，请重新选择')
      if (!holdsCases(call, module) && !places.where({ caseId, moduleId }).length)
        return refuse(`“${module.moduleName}”的页面展示分类，不能添加案例`)
    }
  }
  return undefined
}

/** Puts a case into these modules of a showcase and out of all others; where it stands already it keeps its place. */
function setModules(call: Call, caseId: number, showcase: ShowcaseName, chosen: unknown) {
  if (!Array.isArray(chosen)) return
  const ids = idsOf(chosen)
  for (const place of call.collection('casePlaces').where({ caseId })) {
    const module = call.collection('showcaseModules').find(place.moduleId)
    if (module?.showcase === showcase && !ids.includes(module.id)) call.collection('casePlaces').remove(place.id)
  }
  for (const id of ids) placeIn(call, caseId, id)
}

function setLinks(call: Call, caseId: number) {
  const { moduleVoList, websiteModuleVoList, orderLabelVoList } = call.body
  setModules(call, caseId, 'counter', moduleVoList)
  setModules(call, caseId, 'site', websiteModuleVoList)
  if (!Array.isArray(orderLabelVoList)) return
  const labelIds = (orderLabelVoList as { id: number }[]).map(({ id }) => Number(id))
  call.collection('showcaseCases').patch(caseId, { labelIds: labelIds.filter((id) => own(call, 'caseLabels', id)) })
}

/** One that stands on a page needs a cover; which showcase it is for, the service can't tell. */
const lacksCover = ({ coverUrl, microCoverUrl, moduleVoList, websiteModuleVoList }: Fields) =>
  !coverUrl && !microCoverUrl && [moduleVoList, websiteModuleVoList].some((list) => Array.isArray(list) && list.length)

const refusalOf = (form: Fields, before?: Case) => {
  if (lacksCover(form)) return refuse('请选择封面图！')
  const title = String(form.caseName ?? '').trim()
  if (!title) return refuse('请输入案例标题！')
  return title.length > longestTitle && title !== before?.caseName ? refuse('案例标题限制16位') : undefined
}

const ownCases = (call: Call, ids: unknown) =>
  (Array.isArray(ids) ? (ids as unknown[]) : []).flatMap((id) => own(call, 'showcaseCases', id) ?? [])

const isShownIn = ({ showcase }: ModuleRecord, { status, websiteStatus }: Case) =>
  (showcase === 'site' ? websiteStatus : status) === 1

/** The stores between which cases are copied, if the user may work in both. */
function copiedBetween(call: Call) {
  const { sourceStoreId, targetStoreId } = call.body
  const source = reach(call, sourceStoreId)
  const target = reach(call, targetStoreId)
  return source && target && targetStoreId && source.id !== target.id ? { source, target } : undefined
}

export const caseEndpoints = [
  route('post', 'orderCase/getCaseByModuleId', 'everybody', (call) => {
    const module = own(call, 'showcaseModules', call.body.moduleId)
    if (!module) return refuse('该模块不存在或已删除')
    const rows = call
      .collection('casePlaces')
      .where({ moduleId: module.id })
      .toSorted((one, other) => one.sort - other.sort)
      .flatMap(({ caseId, sort }) => {
        const record = call.collection('showcaseCases').find(caseId)
        const isAskedFor = record && (Number(call.body.status) === withHidden || isShownIn(module, record))
        return isAskedFor ? { ...caseRow(call, record), sort } : []
      })
    return ok(rows)
  }),
  route('post', 'orderCase/getCaseInfo', 'everybody', (call) => {
    const record = own(call, 'showcaseCases', call.body.id)
    return record ? ok(caseRow(call, record)) : gone
  }),
  route('post', 'orderCase/getCaseList', caseScreens, (call) => {
    const store = reach(call, call.body.storeId)
    if (!store) return outOfReach()
    const rows = call
      .collection('showcaseCases')
      .where({ storeId: store.id })
      .toReversed()
      .map((record) => caseRow(call, record))
    type Row = (typeof rows)[number]
    const standsIn = (field: 'moduleVoList' | 'websiteModuleVoList') => (row: Row, chosen: ModuleRef[]) =>
      row[field].some(({ moduleId }) => chosen.some((one) => Number(one.moduleId) === moduleId))
    const found = filterRows(rows, call.body, {
      keyword: (row, text: string) =>
        mentions(text, row.caseName, ...row.orderLabelVoList.map(({ labelName }) => labelName)),
      startTime: ({ createTime }, day: string) => createTime.slice(0, 10) >= day.slice(0, 10),
      endTime: ({ createTime }, day: string) => createTime.slice(0, 10) <= day.slice(0, 10),
      moduleVoList: standsIn('moduleVoList'),
      websiteModuleVoList: standsIn('websiteModuleVoList'),
      orderLabelVoList: (row, labels: { id: number }[]) =>
        row.orderLabelVoList.some(({ id }) => labels.some((label) => Number(label.id) === id)),
      status: true,
      websiteStatus: true,
    })
    return ok(pageOf(found, call.body, 'list'))
  }),
  route('post', 'orderCase/add', caseScreens, (call) => {
    const refusal = refusalOf(call.body) ?? whyNotPlaced(call, call.body)
    if (refusal) return refusal
    const { id } = call.collection('showcaseCases').insert({
      ...saveForm(call.body, blankCase),
      storeId: call.store.id,
      labelIds: [],
      caseSize: 0,
      viewNum: 0,
      saveNum: 0,
      websiteCollectNum: 0,
      originId: 0,
      createTime: momentText(),
    })
    setLinks(call, id)
    return ok()
  }),
  route('post', 'orderCase/edit', caseScreens, (call) => {
    const record = own(call, 'showcaseCases', call.body.id)
    if (!record) return gone
    const refusal = refusalOf(call.body, record) ?? whyNotPlaced(call, call.body, record.id)
    if (refusal) return refusal
    const fields = mergeForm<CaseRecord>(call.body, Object.keys(blankCase) as (keyof CaseRecord)[])
    call.collection('showcaseCases').patch(record.id, fields)
    setLinks(call, record.id)
    return ok()
  }),
  route('post', 'orderCase/removeCaseRelevance', designers, (call) => {
    const { caseId, moduleId } = call.body
    const record = own(call, 'showcaseCases', caseId)
    if (!record) return gone
    call.collection('casePlaces').removeWhere({ caseId: record.id, moduleId: Number(moduleId) })
    return ok()
  }),
  route<{ sortList?: { id: number; sort: number; moduleId: number }[] }>(
    'post',
    'orderCase/sort',
    designers,
    (call) => {
      for (const { id, sort, moduleId } of call.body.sortList ?? []) {
        if (!own(call, 'showcaseModules', moduleId)) continue
        const [place] = call.collection('casePlaces').where({ caseId: Number(id), moduleId: Number(moduleId) })
        if (place) call.collection('casePlaces').patch(place.id, { sort: Number(sort) })
      }
      return ok()
    },
  ),
  route('post', 'orderCase/batchAddModule', designers, (call) => {
    const module = own(call, 'showcaseModules', call.body.moduleId)
    if (!module) return refuse('该模块不存在或已删除')
    if (!holdsCases(call, module)) return refuse('该模块的页面展示分类，不能添加案例')
    for (const { id } of ownCases(call, call.body.caseIds)) placeIn(call, id, module.id)
    return ok()
  }),
  route('post', 'orderCase/setCaseStatus', caseLibrary, (call) => {
    const { id, ids } = call.body
    const cases = ownCases(call, id ? [id] : ids)
    if (!cases.length) return gone
    const states = mergeForm<CaseRecord>(call.body, ['status', 'websiteStatus'])
    for (const record of cases) call.collection('showcaseCases').patch(record.id, states)
    return ok(null, '操作成功')
  }),
  route('post', 'orderCase/delCaseList', caseLibrary, (call) => {
    const cases = ownCases(call, call.body.ids)
    if (!cases.length) return gone
    for (const { id } of cases) removeCase(call, id)
    return ok()
  }),
  route('post', 'orderCase/fullSyncOrderCase', caseLibrary, (call) => {
    const stores = copiedBetween(call)
    if (!stores) return outOfReach()
    const cases = call.collection('showcaseCases')
    for (const { id } of cases.where({ storeId: stores.target.id })) removeCase(call, id)
    for (const record of cases.where({ storeId: stores.source.id })) copyCase(call, record, stores.target)
    return ok()
  }),
  route('post', 'orderCase/batchSyncOrderCase', caseLibrary, (call) => {
    const stores = copiedBetween(call)
    if (!stores) return outOfReach()
    for (const id of (call.body.caseIdList ?? []) as unknown[]) {
      const record = call.collection('showcaseCases').find(id)
      if (record?.storeId === stores.source.id) copyCase(call, record, stores.target)
    }
    return ok()
  }),
]
