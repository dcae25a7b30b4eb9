import { computed } from 'vue'
import type { useCaseForm } from '../case-form/useCaseForm'
import type { Showcase } from '../counterAndSite'
import { caseEntry, isHomeModule, moduleEntry, pageOf, type Entry, type Trail } from '../pageContents'
import type { ShowcaseCase, ShowcaseModule } from '../showcase.api'
import type { useModuleForms } from './useModuleForms'
import type { Loaded, useModuleSaving } from './useModuleSaving'
import { draftId, type useSorting } from './useSorting'

interface Options extends Pick<Loaded, 'opened' | 'menu' | 'rows'> {
  forms: ReturnType<typeof useModuleForms> & { cases: ReturnType<typeof useCaseForm> }
  saving: Pick<ReturnType<typeof useModuleSaving>, 'withChanges'>
  sorting: Pick<ReturnType<typeof useSorting>, 'menuInOrder' | 'entriesInOrder'>
}

/** The menu and the open page as they will be: with all that is typed, sorted and on its way. */
export function useEditedPage(showcase: Showcase, { opened, menu, rows, forms, saving, sorting }: Options) {
  const { first, group, cases } = forms

  function asEdited(module: ShowcaseModule): ShowcaseModule {
    const open = [first, group].filter(({ visible, row }) => visible && row?.moduleId === module.moduleId)
    return Object.assign(saving.withChanges(module), ...open.map(({ form }) => form)) as ShowcaseModule
  }
  function entryAsEdited(entry: Entry): Entry {
    if (entry.module) return moduleEntry(asEdited(entry.module))
    const isOpen = cases.visible && !cases.loading && cases.row?.id === entry.id
    return isOpen ? caseEntry(showcase, { ...entry.case!, ...cases.form, id: entry.id }) : entry
  }

  const trail = computed<Trail>(() => opened.value.map(asEdited))
  const open = computed(() => trail.value.at(-1))

  const firstLevel = computed(() =>
    sorting.menuInOrder(menu.rows.toSorted((one, other) => one.sort - other.sort).map(asEdited)),
  )
  const modules = computed(() => firstLevel.value.filter((module) => !isHomeModule(module)))

  return {
    trail,
    open,
    page: computed(() => pageOf(showcase, trail.value)),
    /** The first level as far as it can be put in order; the site's home module stands apart. */
    modules,
    homeModule: computed(() => firstLevel.value.find(isHomeModule)),
    entries: computed((): Entry[] => {
      if (!open.value) return modules.value.map(moduleEntry)
      const seen = sorting.entriesInOrder(rows.rows, open.value.moduleId).map(entryAsEdited)
      if (group.visible && group.isNew) seen.push(moduleEntry({ ...group.form, moduleId: draftId } as ShowcaseModule))
      if (cases.visible && cases.isNew) seen.push(caseEntry(showcase, { ...cases.form, id: draftId } as ShowcaseCase))
      return seen
    }),
  }
}
