import type { FormRules } from 'element-plus'
import { signedInUser } from '@/common/session'
import { codeTable, type CodeTable } from '@/core/blocks'
import { required } from '@/core/helpers/texts'
import type { CallResult } from '@/core/request'
import { caseViews } from './codes'
import { counterLayouts, siteLayouts, type Layout } from './layouts'
import type { Trail } from './pageContents'
import {
  addCounterModule,
  addSiteGroup,
  editCounterModule,
  editSiteModule,
  loadCounterModules,
  loadCounterTree,
  loadSiteModules,
  loadSiteTree,
  type Level,
  type ModuleForm,
  type NewModule,
  type ShowcaseModule,
} from './showcase.api'
import { tabsRefusal, titleRefusal } from './siteTabs'

/** Where a page's setting is kept: in which module of the trail, and under which name. */
export interface SettingPlace {
  module: ShowcaseModule
  field: keyof ShowcaseModule
}
type Send = Promise<CallResult<unknown>>

export type FirstForm = Pick<ModuleForm, 'moduleName' | 'status'> & Partial<Omit<ModuleForm, 'moduleId'>>

/** What is edited of a module below the first level. */
export type GroupForm = Pick<ModuleForm, 'moduleName' | 'coverUrl' | 'status'> & Partial<Omit<ModuleForm, 'moduleId'>>

/** What differs between the two showcases of a store. */
export interface Showcase {
  name: 'counter' | 'site'
  /** As staff call it. */
  title: string
  /** For copying it to another store. */
  syncType: '1' | '2'
  layouts: Record<'modules' | 'cases', Layout[]>
  /** The modules of the menu count from here. */
  firstNumber: number
  /** Of groups and cases, in characters. */
  longestTitle: number
  /** Where a case keeps what this showcase shows. */
  case: {
    cover: 'coverUrl' | 'microCoverUrl'
    modules: 'moduleVoList' | 'websiteModuleVoList'
    status: 'status' | 'websiteStatus'
  }
  layoutPlace: (trail: Trail) => SettingPlace
  /** Whether the module's title stands above its page; the site's pages have none. */
  titlePlace?: (trail: Trail) => SettingPlace
  /** The first level, hidden modules too. */
  loadFirst: () => Promise<CallResult<ShowcaseModule[] | null>>
  loadTree: typeof loadCounterTree
  /** The pages of a first-level module by its `moduleStorey`. */
  storeys: CodeTable<Level>
  /** What is edited of a first-level module. `check` may put back what can't be saved. */
  first: {
    blank: () => FirstForm
    rules: FormRules
    check?: (form: FirstForm, row: ShowcaseModule, others: readonly ShowcaseModule[]) => string | undefined
  }
  blankGroup: () => GroupForm
  addBelow: (form: NewModule) => Send
  edit: (module: ShowcaseModule) => Send
  editedText: string
  /** What a new layout of its page changes of a module too. */
  withLayout?: Partial<ShowcaseModule>
}

const levelOf = (trail: Trail) => Math.min(trail.length, 3) as 1 | 2 | 3

/** The order-taking system, which customers look at while an order is taken. */
export const counterShowcase: Showcase = {
  name: 'counter',
  title: '接单系统',
  syncType: '1',
  layouts: counterLayouts,
  firstNumber: 1,
  longestTitle: 16,
  case: { cover: 'coverUrl', modules: 'moduleVoList', status: 'status' },
  // the first module keeps them for all pages of one level
  layoutPlace: (trail) => ({ module: trail[0]!, field: `moduleStorey${levelOf(trail)}` }),
  titlePlace: (trail) => ({ module: trail[0]!, field: `categoryTitleShow${levelOf(trail)}` }),
  loadFirst: () => loadCounterModules(signedInUser().storeId, { withHidden: true }),
  loadTree: loadCounterTree,
  storeys: codeTable<Level>([
    { code: 1, text: '一级分类页' },
    { code: 2, text: '一级分类页 + 二级分类页' },
    { code: 3, text: '一级分类页 + 二级分类页+三级分类页' },
  ]),
  first: {
    blank: () => ({ moduleName: '', moduleNameEn: '', status: 1, caseShowType: caseViews.codes.tiled }),
    rules: { moduleName: required('请输入模块标题'), moduleNameEn: required('请输入标题英文') },
  },
  blankGroup: () => ({ moduleName: '', moduleNameEn: '', coverUrl: '', status: 1 }),
  addBelow: addCounterModule,
  edit: editCounterModule,
  editedText: '成功',
}

/** The store's site in the mini-program. */
export const siteShowcase: Showcase = {
  name: 'site',
  title: '微官网',
  syncType: '2',
  layouts: siteLayouts,
  // the home module has 1
  firstNumber: 2,
  longestTitle: 10,
  case: { cover: 'microCoverUrl', modules: 'websiteModuleVoList', status: 'websiteStatus' },
  layoutPlace: (trail) => ({ module: trail.at(-1)!, field: 'moduleLayout' }),
  loadFirst: () => loadSiteModules(signedInUser().storeId),
  loadTree: loadSiteTree,
  storeys: codeTable<Level>([
    { code: 1, text: '一级案例页' },
    { code: 2, text: '一级分类页+二级案例页' },
    { code: 3, text: '一级分类页+二级分类页+三级案例页' },
  ]),
  first: {
    blank: () => ({ moduleName: '', status: 1, iconUrl: '' }),
    rules: {
      moduleName: [required('请输入模块标题'), { min: 2, max: 3, message: '长度在 2 到 3 个字符', trigger: 'blur' }],
    },
    check(form, { moduleName }, others) {
      const refusal = tabsRefusal(form.status, others)
      if (refusal) return refusal
      const wrongTitle = titleRefusal(form.moduleName)
      if (wrongTitle) form.moduleName = moduleName
      return wrongTitle
    },
  },
  blankGroup: () => ({
    moduleName: '',
    coverUrl: '',
    status: 1,
    moduleNameIsShow: 1,
    moduleNameHorizontalSetting: 0,
    moduleNameVerticalSetting: 0,
  }),
  addBelow: (form) => addSiteGroup({ moduleStyle: 0, ...form, sort: 999, storeId: signedInUser().storeId }),
  edit: editSiteModule,
  editedText: '修改成功',
  // names begin anew where the layout wants them
  withLayout: { moduleNameHorizontalSetting: null, moduleNameVerticalSetting: null },
}
