import { computed, reactive, ref, shallowRef } from 'vue'
import { runAction, runDelete, useList } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { inTurn } from '@/core/helpers/turns'
import { alreadyDone, mapData } from '@/core/request'
import { useCaseForm } from '../case-form/useCaseForm'
import type { Showcase } from '../counterAndSite'
import type { Layout } from '../layouts'
import { loadEntries, pageOf, type Entry, type Trail } from '../pageContents'
import { addCasesTo, deleteModule, takeCaseOut, type ShowcaseModule, type Switch } from '../showcase.api'
import { readPresent } from './saving'
import { useEditedPage } from './useEditedPage'
import { useHome } from './useHome'
import { useLeaving } from './useLeaving'
import { recordsOf, useModuleForms, withId } from './useModuleForms'
import { useModuleSaving } from './useModuleSaving'
import { useSorting } from './useSorting'
import { useWalk } from './useWalk'

/**
 * A showcase's designer in the parts that its components take. What is changed shows at once as it will be; a refusal puts it
 * back.
 */
export function useDesigner(showcase: Showcase) {
  const firstLevel = useList(showcase.loadFirst)
  const home = useHome()
  const opened = shallowRef<Trail>([])
  const above = () => opened.value.at(-1)!
  const isSorting = ref(false)

  const rows = useList(() => loadEntries(showcase, opened.value, { withHidden: true }), {
    about: () => opened.value.at(-1)?.moduleId,
    when: () => opened.value.length > 0,
    staysWhile: () => true, // the walk first looks whether the page is still there
  })

  const loaded = { opened, menu: firstLevel, rows, queue: inTurn() }
  const saving = useModuleSaving(showcase, loaded)
  const sorting = useSorting(showcase, loaded)
  const { first, group } = useModuleForms(showcase, {
    entries: rows,
    opened: () => opened.value,
    modules: () => edited.modules.value,
    edit: saving.edit,
    refreshMenu: firstLevel.refresh,
  })
  const cases = useCaseForm([showcase], {
    list: recordsOf(rows, (entry) => entry.case),
    findPlace: async (form) =>
      form[showcase.case.modules].some(({ moduleId }) => moduleId === above().moduleId)
        ? readPresent(showcase, above())
        : alreadyDone,
  })
  const edited = useEditedPage(showcase, { ...loaded, forms: { first, group, cases }, saving, sorting })
  const leaveFor = useLeaving([first, group, cases], home)
  const walk = useWalk(showcase, { ...loaded, home, edited, isSorting, leaveFor })

  const lossWith = async (module: ShowcaseModule) =>
    mapData(
      await loadEntries(showcase, [...(module.parentId ? opened.value : []), module], { withHidden: true }),
      (below) => below.length > 0 && `“${module.moduleName}”里还有 ${below.length} 项内容。`,
    )
  /** True when it was deleted. */
  async function remove(module: ShowcaseModule) {
    const isDone = await runDelete({
      ask: '此操作将永久删除该模块, 是否继续?',
      loss: () => lossWith(module),
      send: () => deleteModule(module.moduleId),
      okText: '删除成功',
      after: module.parentId ? rows.reload : firstLevel.reload,
    })
    // what was typed there goes with it
    for (const form of [first, group]) if (isDone && form.row?.moduleId === module.moduleId) form.visible = false
    return isDone
  }
  const takeOut = (caseId: number) =>
    runAction({ send: () => takeCaseOut(caseId, above().moduleId), okText: '成功', after: rows.reload })

  /** After a first-level module was added or deleted. */
  const showLast = () => walk.show(edited.modules.value.slice(-1))

  /** The first-level modules. */
  const menu = reactive({
    list: firstLevel,
    records: recordsOf(firstLevel, withId),
    /** As far as they can be put in order; the site's home module stands apart. */
    modules: edited.modules,
    homeModule: edited.homeModule,
    showLast,
    edit: leaveFor(first.edit),
    reorder: sorting.reorderMenu,
    async remove(module: ShowcaseModule) {
      if (await remove(module)) await showLast()
    },
  })

  const edit = leaveFor(({ module, case: record }: Pick<Entry, 'module' | 'case'>) =>
    module ? group.edit(module) : cases.edit(record!),
  )
  /** What stands on the open page: groups or cases. */
  const contents = reactive({
    list: rows,
    entries: edited.entries,
    isSorting,
    /** With small cards, so that more of them fit. */
    showSorting: (isWanted: boolean) => (isSorting.value = isWanted),
    reorder: sorting.reorder,
    open: (entry: Entry) => (entry.module ? walk.show([...opened.value, entry.module]) : edit(entry)),
    edit,
    remove: ({ id, module }: Entry) => (module ? remove(module) : takeOut(id)),
    /** Of a group. */
    turn: ({ module }: Entry, status: Switch) => saving.save(module!, { status }),
    addGroup: leaveFor(() => group.add()),
    addCase: leaveFor(() => {
      const { moduleId, moduleName } = above()
      return cases.add({ [showcase.case.modules]: [{ moduleId, moduleName }] })
    }),
    /** 批量添加. */
    addCases: (caseIds: number[]) =>
      runAction({
        async send() {
          toast.info('正在复制案例...')
          const page = await readPresent(showcase, above())
          if (!page.ok) return page
          await rows.refresh()
          const missing = caseIds.filter((id) => !rows.rows.some((entry) => entry.case?.id === id))
          return missing.length ? addCasesTo(page.data.moduleId, missing) : alreadyDone
        },
        okText: '案例引用成功',
        after: rows.reload,
      }),
  })

  return {
    showcase,
    home,
    walk,
    menu,
    contents,
    /** How the open page looks. */
    look: {
      setLayout: (layout: Layout) =>
        saving.saveSetting(showcase.layoutPlace(opened.value), layout.id, showcase.withLayout),
      setTitle: (isShown: Switch) => saving.saveSetting(showcase.titlePlace!(opened.value), isShown),
      setMask: (isLayerMask: Switch) => saving.save(above(), { isLayerMask }),
    },
    forms: reactive({
      /** Of a first-level module. */
      first,
      /** Of a module below the first level. */
      group,
      cases,
      /** Of the page on which the cover in the form will stand: the one above, where the title of the open page is changed. */
      coverLayout: computed(() => {
        const isOpen = group.visible && group.row !== undefined && group.row.moduleId === walk.module?.moduleId
        return pageOf(showcase, isOpen ? walk.trail.slice(0, -1) : walk.trail).layout
      }),
    }),
  }
}
export type Designer = ReturnType<typeof useDesigner>
