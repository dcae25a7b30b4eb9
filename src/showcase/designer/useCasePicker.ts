import { computed, reactive, ref } from 'vue'
import { useList, usePagedList } from '@/core/blocks'
import { counterShowcase, siteShowcase, type Showcase } from '../counterAndSite'
import { findCasePage, type CaseQuery } from '../showcase.api'

type PickerQuery = Pick<CaseQuery, 'keyword' | 'moduleVoList' | 'websiteModuleVoList'>
const anyModule = () => ({ moduleVoList: [], websiteModuleVoList: [] })

/** Stands for all modules. */
export const allModules = 0

/** The store's cases, by the module of one of the two showcases in which they stand. */
export function useCasePicker() {
  const list = usePagedList({
    load: findCasePage,
    defaults: (): PickerQuery => ({ keyword: '', ...anyModule() }),
  })
  const trees = [counterShowcase, siteShowcase].map((showcase) => ({ showcase, modules: useList(showcase.loadTree) }))
  const tab = ref(counterShowcase.name)
  const chosen = computed(
    () => [...list.query.moduleVoList, ...list.query.websiteModuleVoList][0]?.moduleId ?? allModules,
  )

  return reactive({
    list,
    trees,
    chosen,
    tab: computed({
      get: () => tab.value,
      set(next) {
        tab.value = next
        void list.reset()
      },
    }),
    choose(showcase: Showcase, moduleId: number) {
      Object.assign(list.query, anyModule(), moduleId !== allModules && { [showcase.case.modules]: [{ moduleId }] })
      return list.changePage(1)
    },
    refresh: () => Promise.all([list.reset(), ...trees.map(({ modules }) => modules.reload())]),
  })
}
