import { toast } from '@/core/feedback'
import { isAlike } from '@/core/helpers/isAlike'
import type { inTurn } from '@/core/helpers/turns'
import { mapData, notOffered, type CallResult } from '@/core/request'
import type { Showcase } from '../counterAndSite'
import { loadModulesBelow, type ShowcaseModule } from '../showcase.api'

export type Changes = Partial<Omit<ShowcaseModule, 'moduleId'>>

export const changesOf = (row: ShowcaseModule, form: Changes): Changes =>
  Object.fromEntries(Object.entries(form).filter(([field, value]) => !isAlike(value, row[field as keyof Changes])))

/** A save begins by reading what the one before has written. */
export type Queue = ReturnType<typeof inTurn>

/** A module as it is now among its siblings; undefined when it is gone. */
export async function readModule(showcase: Showcase, { moduleId, parentId }: ShowcaseModule) {
  const siblings = await (parentId ? loadModulesBelow(parentId, { withHidden: true }) : showcase.loadFirst())
  return mapData(siblings, (list) => list?.find((one) => one.moduleId === moduleId))
}

/** For what is changed of a module or added below it: in one that is gone nobody would find it. */
export async function readPresent(showcase: Showcase, module: ShowcaseModule): Promise<CallResult<ShowcaseModule>> {
  const now = await readModule(showcase, module)
  if (!now.ok) return { ...now, reply: undefined }
  if (now.data) return { ...now, data: now.data }
  const msg = `模块“${module.moduleName}”已被删除`
  toast.error(msg)
  return { ok: false, why: 'refused', msg }
}

/** Modules are saved whole: only `changes` differ from what is stored, and colleagues lose nothing. */
export async function saveModule(showcase: Showcase, module: ShowcaseModule, changes: Changes) {
  const now = await readPresent(showcase, module)
  if (!now.ok) return { ...now, reply: undefined }
  if (now.data.isBrief) {
    toast.error(notOffered)
    return { ok: false, why: 'refused', msg: notOffered } as const
  }
  const saved = { ...now.data, ...changes }
  return mapData((await showcase.edit(saved)) as CallResult<unknown>, () => saved)
}

/** The modules as they are now, as far as they are still there. */
export async function stillThere(showcase: Showcase, modules: readonly ShowcaseModule[]) {
  const found: ShowcaseModule[] = []
  for (const module of modules) {
    const now = await readModule(showcase, module)
    if (now.ok && !now.data) break
    found.push((now.ok && now.data) || module)
  }
  return found
}
