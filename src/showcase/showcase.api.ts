import { groupOrderSystem } from '@/common/apis'
import type { CaseModule } from '@/common/staff'
import type { CodeOf, PageRequest } from '@/core/blocks'
import { alreadyDone, mapData, withLists, type CallResult } from '@/core/request'
import { pageColours, type caseViews, type homeContents, type mediaOrders } from './codes'

/** 1 yes, 0 no. */
export type Switch = 0 | 1
/** 0 left or top, 1 middle, 2 right or bottom. */
export type Placement = 0 | 1 | 2
export type Level = 1 | 2 | 3
export type CaseView = CodeOf<typeof caseViews>

/** What a module's form holds, in either showcase. */
export interface ModuleForm {
  moduleId: number | ''
  moduleName: string
  moduleNameEn: string
  coverUrl: string
  /** Of the site's first-level modules: a white PNG. */
  iconUrl: string
  description: string
  status: Switch
  /** Empty on the first level. */
  parentId: number | ''
  level: number
  /** Of a first-level module: on which level the cases stand. */
  moduleStorey: Level | ''
  /** How a case opens at the counter. */
  caseShowType: CaseView
  /** At the counter, the first-level module keeps layout and title of the pages on each level. */
  moduleStorey1: number
  moduleStorey2: number
  moduleStorey3: number
  categoryTitleShow1: Switch | null
  categoryTitleShow2: Switch | null
  categoryTitleShow3: Switch | null
  /** On the site, each module keeps those of its own page, and how its name stands on its cover. */
  moduleLayout: number
  isLayerMask: Switch
  moduleNameIsShow: Switch | null
  moduleNameHorizontalSetting: Placement | null
  moduleNameVerticalSetting: Placement | null
  moduleStyle: number
}

export interface ShowcaseModule extends ModuleForm {
  moduleId: number
  storeId: number
  /** The module's place among its siblings. */
  sort: number
  /** 1 marks the site's home module. */
  isHomePage: number
  /** The service tells little of it: it can't be saved whole. */
  isBrief?: boolean
}

export interface ModuleRef {
  moduleId: number
  moduleName: string
}

export interface CaseLabelRef {
  id: number
  labelName: string
}

export interface CaseForm {
  id: number | ''
  caseName: string
  /** The modules that show it at the counter, and on the site. */
  moduleVoList: ModuleRef[]
  websiteModuleVoList: ModuleRef[]
  pictureUrls: string[]
  videoUrls: string[]
  sortType: CodeOf<typeof mediaOrders>
  coverUrl: string
  microCoverUrl: string
  status: Switch
  websiteStatus: Switch
  orderLabelVoList: CaseLabelRef[]
  caseNameIsShow: Switch
  caseNameHorizontalSetting: Placement
  caseNameVerticalSetting: Placement
}

export interface ShowcaseCase extends CaseForm {
  id: number
  createTime?: string
  /** Counted by the service; the ratios are texts such as "3.5%". */
  collectNum?: number
  collectRatio?: string
  saveNum?: number
  saveRatio?: string
  websiteCollectNum?: number
  websiteCollectRatio?: string
}
/** In a list: what stands in a case may come with the case alone. */
type ListedCase = Partial<ShowcaseCase> & Pick<ShowcaseCase, 'id' | 'caseName'>

export const blankCase = (): CaseForm => ({
  id: '',
  caseName: '',
  moduleVoList: [],
  websiteModuleVoList: [],
  pictureUrls: [],
  videoUrls: [],
  sortType: 1,
  coverUrl: '',
  microCoverUrl: '',
  status: 1,
  websiteStatus: 1,
  orderLabelVoList: [],
  caseNameIsShow: 1,
  caseNameHorizontalSetting: 0,
  caseNameVerticalSetting: 0,
})

/** A quiet load says nothing of what went wrong. */
interface Manner {
  quiet?: boolean
}

type OtherWay = () => Promise<CallResult<unknown>>
const send = <T = unknown>(path: string, body?: object, { quiet }: Manner = {}, otherWay?: OtherWay) =>
  groupOrderSystem.post<T>(path, body, { quiet, otherWay, fields: { level: 'number' } })
const read = <T>(path: string, { quiet }: Manner = {}) => groupOrderSystem.get<T>(path, undefined, { quiet })

// --- Modules ---

/** Designers ask for hidden entries too, customers never see them. */
export interface Shown extends Manner {
  withHidden?: boolean
}
const stateOf = ({ withHidden }: Shown) => (withHidden ? { status: 2 } : {})

/** On which level below a module the cases stand. */
const storeyOf = ({ lastModule, secModuleMapList }: CaseModule): number =>
  Number(lastModule) === 1 ? 1 : 1 + Math.max(1, ...(secModuleMapList ?? []).map(storeyOf))

/** The first level stands at the root of the tree, too, with little more than its names. */
const loadRoots = async (manner: Manner) =>
  mapData(await read<CaseModule[]>('orderModule/getModuleTree', manner), (roots) =>
    (roots ?? []).map((root, place) => ({
      moduleId: root.moduleId,
      moduleName: root.moduleName,
      moduleStorey: Math.min(storeyOf(root), 3),
      level: 1,
      sort: place + 1,
      isBrief: true,
    })),
  )
export const loadCounterModules = (storeId: number, shown: Shown = {}) =>
  send<ShowcaseModule[]>('orderModule/getFirstList', { storeId, ...stateOf(shown) }, shown, () => loadRoots(shown))
/** The home module among them. */
export const loadSiteModules = (storeId: number) => send<ShowcaseModule[]>('websiteModule/getFirstList', { storeId })
export const loadModulesBelow = async (moduleId: number, shown: Shown = {}) =>
  mapData(
    await send<ShowcaseModule[]>('orderModule/getOrderModuleByParentId', { moduleId, ...stateOf(shown) }, shown),
    (rows) => (rows ?? []).map((row) => ({ ...row, parentId: moduleId })),
  )

/** For choosing the modules of a case. */
export const loadCounterTree = () => read<CaseModule[]>('orderModule/getModuleTree')
export const loadSiteTree = () => read<CaseModule[]>('websiteModule/getModuleTree')

export type NewModule = Partial<ModuleForm> & Pick<ModuleForm, 'moduleName' | 'status' | 'level'>
export const addCounterModule = (form: NewModule) => send('orderModule/add', form)
export const addSiteModule = (form: NewModule & { storeId: number }) => send('websiteModule/add', form)
export const addSiteGroup = (form: NewModule & { storeId: number; sort: number }) =>
  send('websiteModule/addGroup', form)
export const editCounterModule = (module: ShowcaseModule) => send('orderModule/edit', module)
export const editSiteModule = (module: ShowcaseModule) => send('websiteModule/edit', module)

/** The module, all below it, and the places of the cases there. */
export const deleteModule = (moduleId: number) => send('orderModule/delete', { moduleId })

interface Place {
  id: number
  sort: number
}
export const sortModules = (sortList: Place[]) => send('orderModule/sort', { sortList })

export const copyShowcase = (sourceStoreId: number, targetStoreId: number, syncType: '1' | '2') =>
  send('orderModule/syncOrderModule', { sourceStoreId, targetStoreId, syncType })

// --- Cases ---

/** Those of a case; the service may leave out empty ones. */
const caseLists = ['pictureUrls', 'videoUrls', 'moduleVoList', 'websiteModuleVoList', 'orderLabelVoList']

export const loadCasesOf = async (moduleId: number, shown: Shown = {}) =>
  mapData(
    withLists(
      await send<ListedCase[]>('orderCase/getCaseByModuleId', { moduleId, ...stateOf(shown) }, shown),
      ...caseLists,
    ),
    // one state may come for whichever showcase is asked
    (rows) =>
      (rows ?? []).map((row): ShowcaseCase => {
        const whole = { ...blankCase(), ...row }
        return { ...whole, websiteStatus: row.websiteStatus ?? whole.status }
      }),
  )
/** Whole, with its modules and labels. */
export const loadCase = async (id: number, manner?: Manner) =>
  withLists(await send<ShowcaseCase>('orderCase/getCaseInfo', { id }, manner), ...caseLists)

export interface CaseQuery {
  keyword: string
  startTime: string
  endTime: string
  moduleVoList: Pick<ModuleRef, 'moduleId'>[]
  websiteModuleVoList: Pick<ModuleRef, 'moduleId'>[]
  orderLabelVoList: Pick<CaseLabelRef, 'id'>[]
  status: Switch | ''
  websiteStatus: Switch | ''
  storeId: number | ''
}
export const findCases = async (query: Partial<CaseQuery> & PageRequest) =>
  mapData(
    withLists(await send<{ list: ListedCase[]; total: number }>('orderCase/getCaseList', query), ...caseLists),
    (page) => ({
      total: page?.total ?? 0,
      list: (page?.list ?? []).map((row): ShowcaseCase => ({ ...blankCase(), ...row })),
    }),
  )

/** The same as a page of `usePagedList`. */
export const findCasePage = async (query: Parameters<typeof findCases>[0]) =>
  mapData(await findCases(query), ({ list, total }) => ({ content: list, totalElements: total }))

/** Saves it whole; one without `id` is added. */
export const saveCase = (form: CaseForm) => send(`orderCase/${form.id === '' ? 'add' : 'edit'}`, form)
/** Shows or hides cases at the counter, on the site, or both. */
export const setCaseStates = (ids: number[], states: Partial<Pick<CaseForm, 'status' | 'websiteStatus'>>) =>
  send('orderCase/setCaseStatus', { ids, ...states })
export const deleteCases = (ids: number[]) => send('orderCase/delCaseList', { ids })

export const addCasesTo = (moduleId: number, caseIds: number[]) =>
  send('orderCase/batchAddModule', { moduleId, caseIds })
/** The case itself and its other modules stay. */
export const takeCaseOut = (caseId: number, moduleId: number) =>
  send('orderCase/removeCaseRelevance', { caseId, moduleId })
export const sortCases = (moduleId: number, sortList: Place[]) =>
  send('orderCase/sort', { sortList: sortList.map((place) => ({ ...place, moduleId })) })

/** Puts all cases of a store in the place of another store's. */
export const copyAllCases = (sourceStoreId: number, targetStoreId: number) =>
  send('orderCase/fullSyncOrderCase', { sourceStoreId, targetStoreId })
export const copyCases = (sourceStoreId: number, targetStoreId: number, caseIdList: number[]) =>
  send('orderCase/batchSyncOrderCase', { sourceStoreId, targetStoreId, caseIdList })

// --- The counter's home page, and the site's switches ---

export interface HomeSettings {
  navigationLayout: number
  navigationShow: Switch
  showType: CodeOf<typeof homeContents>
  picturePcUrlList: string[]
  videoPcUrl: string
  /** The same for tablets, where they have their own. */
  pictureIpadUrlList: string[]
  videoIpadUrl: string
  templateValue: CodeOf<typeof pageColours>
}
export const blankHome = (): HomeSettings => ({
  navigationLayout: 1,
  navigationShow: 1,
  showType: 1,
  picturePcUrlList: [],
  videoPcUrl: '',
  pictureIpadUrlList: [],
  videoIpadUrl: '',
  templateValue: 1,
})

export const loadHome = async (manner?: Manner) =>
  mapData(
    await read<HomeSettings>('orderHome/getModuleSetting', manner),
    (home): HomeSettings =>
      home && {
        ...home,
        templateValue: pageColours.codes[pageColours.is(home.templateValue, 'light') ? 'light' : 'dark'],
      },
  )
/** Saves the settings that it names. */
export const saveHome = (changes: Partial<HomeSettings>) => send('orderHome/saveModuleSetting', changes)

export interface SiteSwitches {
  /** Prices are shown. */
  quotationState: Switch
  /** Visitors may download pictures. */
  imgIsDownloadState: Switch
  /** Visitors leave their phone number first. */
  mustBindPhoneState: Switch
}
const siteSetting = 'mini/official/website/setting'
/** Nothing where the service doesn't tell how they stand. */
export const loadSiteSwitches = (storeId: number) =>
  send<SiteSwitches>(`${siteSetting}/getSettingByStoreId`, { storeId }, {}, () => Promise.resolve(alreadyDone))
export const saveSiteSwitch = (storeId: number, change: Partial<SiteSwitches>) =>
  send(`${siteSetting}/updateSettingByStoreId`, { storeId, ...change })
