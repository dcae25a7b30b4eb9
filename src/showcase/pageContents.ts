import { mapData, type CallResult } from '@/core/request'
import type { Showcase } from './counterAndSite'
import { layoutOf, type Layout } from './layouts'
import {
  loadCasesOf,
  loadModulesBelow,
  type Placement,
  type ShowcaseCase,
  type ShowcaseModule,
  type Shown,
} from './showcase.api'

/** The site's home page is a module too. */
export const isHomeModule = ({ isHomePage }: Pick<ShowcaseModule, 'isHomePage'>) => Number(isHomePage) === 1

/** The opened modules from the first level down; empty on the home page. */
export type Trail = readonly ShowcaseModule[]

/** What a page shows. Everything beside it follows from the trail too. */
type ShowcasePageKind = 'home' | 'modules' | 'cases'
export interface PageShape {
  kind: ShowcasePageKind
  layout?: Layout
  showsTitle: boolean
}

export function pageOf(showcase: Showcase, trail: Trail): PageShape {
  const [first] = trail
  const open = trail.at(-1)
  if (!first || !open) return { kind: 'home', showsTitle: false }
  const kind = Number(open.level) === Number(first.moduleStorey) ? 'cases' : 'modules'
  const layout = showcase.layoutPlace(trail)
  const title = showcase.titlePlace?.(trail)
  return {
    kind,
    layout: layoutOf(showcase.layouts[kind], layout.module[layout.field]),
    showsTitle: title !== undefined && Number(title.module[title.field] ?? 1) === 1,
  }
}

/** A module or a case as a page shows it. */
export interface Entry {
  id: number
  name: string
  cover: string
  /** Only the designers see it. */
  isHidden: boolean
  /** On the site: how the name stands on the cover. */
  isNameShown: boolean
  across?: Placement
  down?: Placement
  /** One of both. */
  module?: ShowcaseModule
  case?: ShowcaseCase
}

/** Where a name stands that was never placed. */
export const usualPlace = { across: 1, down: 2 } as const

/** A placement that was never chosen is none: the layout decides. */
const placement = (value: unknown) =>
  value === null || value === undefined || value === '' ? undefined : (Number(value) as Placement)
const isOn = (value: unknown) => Number(value ?? 1) !== 0

export const moduleEntry = (module: ShowcaseModule): Entry => ({
  id: module.moduleId,
  name: module.moduleName,
  cover: module.coverUrl,
  isHidden: !isOn(module.status),
  isNameShown: isOn(module.moduleNameIsShow),
  across: placement(module.moduleNameHorizontalSetting),
  down: placement(module.moduleNameVerticalSetting),
  module,
})

export const caseEntry = (showcase: Showcase, record: ShowcaseCase): Entry => ({
  id: record.id,
  name: record.caseName,
  cover: record[showcase.case.cover],
  isHidden: !isOn(record[showcase.case.status]),
  isNameShown: isOn(record.caseNameIsShow),
  across: placement(record.caseNameHorizontalSetting),
  down: placement(record.caseNameVerticalSetting),
  case: record,
})

/** What stands on the page of the last module in the trail, in its order. */
export async function loadEntries(showcase: Showcase, trail: Trail, shown: Shown = {}): Promise<CallResult<Entry[]>> {
  const { moduleId } = trail.at(-1)!
  return pageOf(showcase, trail).kind === 'cases'
    ? mapData(await loadCasesOf(moduleId, shown), (rows) => (rows ?? []).map((row) => caseEntry(showcase, row)))
    : mapData(await loadModulesBelow(moduleId, shown), (rows) => (rows ?? []).map(moduleEntry))
}
