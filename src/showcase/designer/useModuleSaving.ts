import { shallowRef, type ShallowRef } from 'vue'
import { runAction, type List } from '@/core/blocks'
import type { CallResult } from '@/core/request'
import type { SettingPlace, Showcase } from '../counterAndSite'
import type { Entry, Trail } from '../pageContents'
import type { ShowcaseModule } from '../showcase.api'
import { saveModule, type Changes, type Queue } from './saving'

/** What a designer has loaded, and what it changes by turns. */
export interface Loaded {
  /** The modules down to the open page, as they are stored. */
  opened: ShallowRef<Trail>
  /** The first level. */
  menu: List<ShowcaseModule>
  /** Of the open page. */
  rows: List<Entry>
  queue: Queue
}

/** Saves changes of modules, which show while they are on their way. */
export function useModuleSaving(showcase: Showcase, { opened, menu, rows, queue }: Loaded) {
  const waiting = shallowRef<{ moduleId: number; changes: Changes }[]>([])

  /** Saves some fields of a module, and takes the new record where it is open. */
  async function edit(module: ShowcaseModule, changes: Changes): Promise<CallResult<unknown>> {
    const result = await queue(() => saveModule(showcase, module, changes))
    if (result.ok) {
      const { data: saved } = result
      opened.value = opened.value.map((one) => (one.moduleId === saved.moduleId ? saved : one))
      if (!saved.parentId) await menu.reload()
      else if (opened.value.length) await rows.reload()
    }
    return result
  }

  /** The one road of layouts, titles and switches. True when the service has taken it. */
  async function save(module: ShowcaseModule, changes: Changes, okText = showcase.editedText) {
    const own = { moduleId: module.moduleId, changes }
    waiting.value = [...waiting.value, own]
    const isDone = await runAction({ send: () => edit(module, changes), okText })
    waiting.value = waiting.value.filter((one) => one !== own)
    return isDone
  }

  return {
    edit,
    save,
    saveSetting: ({ module, field }: SettingPlace, value: number, more?: Changes) =>
      save(module, { ...more, [field]: value }),
    /** A module with the changes that are on their way. */
    withChanges(module: ShowcaseModule): ShowcaseModule {
      const own = waiting.value.filter(({ moduleId }) => moduleId === module.moduleId)
      return Object.assign({ ...module }, ...own.map(({ changes }) => changes)) as ShowcaseModule
    },
  }
}
