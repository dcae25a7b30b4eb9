/** The order-taking system at the counter, and the store's site in the mini-program. */
export type ShowcaseName = 'counter' | 'site'

export const blankModule = {
  moduleName: '',
  moduleNameEn: '',
  coverUrl: '',
  iconUrl: '',
  description: '',
  /** 1 shown, 0 hidden. */
  status: 1,
  /** Of a first-level module: on which level the cases stand. */
  moduleStorey: '' as number | '',
  caseShowType: 2,
  /** Of the counter's first-level modules: layout and title of the pages on each level. */
  moduleStorey1: 1,
  moduleStorey2: 1,
  moduleStorey3: 1,
  categoryTitleShow1: 1,
  categoryTitleShow2: 1,
  categoryTitleShow3: 1,
  /** Of the site's modules: layout and names of their own page. */
  moduleLayout: 1,
  isLayerMask: 0 as number | boolean,
  moduleNameIsShow: 1 as number | null,
  moduleNameHorizontalSetting: 0 as number | null,
  moduleNameVerticalSetting: 0 as number | null,
  moduleStyle: 0,
}

type BlankModule = typeof blankModule

export interface ModuleRecord extends BlankModule {
  id: number
  storeId: number
  showcase: ShowcaseName
  /** 0 on the first level. */
  parentId: number
  level: number
  /** The module's place among its siblings. */
  sort: number
  /** 1 marks the home module of the site. */
  isHomePage: number
  /** The module of another store that it was copied from; 0 for the store's own. */
  originId: number
}

export const blankCase = {
  caseName: '',
  pictureUrls: [] as string[],
  videoUrls: [] as string[],
  /** 1 pictures first, 2 videos first. */
  sortType: 1,
  coverUrl: '',
  microCoverUrl: '',
  /** Shown at the counter, and on the site. */
  status: 1,
  websiteStatus: 1,
  caseNameIsShow: 1,
  caseNameHorizontalSetting: 0,
  caseNameVerticalSetting: 0,
}

type BlankCase = typeof blankCase

/** Pictures and films of an earlier shooting. The modules that show it are its `casePlaces`. */
export interface CaseRecord extends BlankCase {
  id: number
  storeId: number
  labelIds: number[]
  /** Megabytes, where it came from a folder. */
  caseSize: number
  /** How often customers saw it, chose it at the counter and collected it on the site. */
  viewNum: number
  saveNum: number
  websiteCollectNum: number
  createTime: string
  /** The case of another store that it was copied from; 0 for the store's own. */
  originId: number
}

/** A case's place in one module. */
interface CasePlace {
  id: number
  caseId: number
  moduleId: number
  sort: number
}

export interface LabelGroup {
  id: number
  storeId: number
  labelClassName: string
}

interface CaseLabelRecord {
  id: number
  storeId: number
  labelClassId: number
  labelName: string
}

export const blankHome = {
  navigationLayout: 1,
  navigationShow: 1,
  /** 1 pictures in turn, 2 a film. */
  showType: 1,
  picturePcUrlList: [] as string[],
  videoPcUrl: '',
  pictureIpadUrlList: [] as string[],
  videoIpadUrl: '',
  /** 1 light signs on a dark ground, 2 dark ones on a light ground. */
  templateValue: 1,
}
export const siteSwitches = { quotationState: 1, imgIsDownloadState: 1, mustBindPhoneState: 0 }

/** A store's home page at the counter, and the switches of its site. */
export type ShowcaseHome = typeof blankHome & typeof siteSwitches & { id: number; storeId: number }

/** What customers collect cases under. */
export interface CollectClass {
  id: number
  storeId: number
  classifyName: string
  /** 1 in use. */
  status: number
  sort: number
}

export interface Collected {
  id: number
  storeId: number
  caseId: number
  /** 0 once its class is deleted. */
  classifyId: number
  clerkId: number
  createTime: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    showcaseModules: ModuleRecord
    showcaseCases: CaseRecord
    casePlaces: CasePlace
    labelGroups: LabelGroup
    caseLabels: CaseLabelRecord
    showcaseHomes: ShowcaseHome
    collectClasses: CollectClass
    collections: Collected
  }
}
