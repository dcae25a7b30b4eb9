import { reactive, ref, shallowRef, watch } from 'vue'
import { runAction, runDelete, useList, useShownAgain } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { inTurn } from '@/core/helpers/turns'
import { whenOutdated } from '@/core/request'
import { useCaseForm } from '../case-form/useCaseForm'
import type { Showcase } from '../counterAndSite'
import type { Layout } from '../layouts'
import { isHomeModule, loadEntries, type Entry, type Trail } from '../pageContents'
import { addCasesTo, deleteModule, takeCaseOut, type ShowcaseModule, type Switch } from '../showcase.api'
import { stillThere } from './saving'
import { useEditedPage } from './useEditedPage'
import { useHome } from './useHome'
import { useLeaving } from './useLeaving'
import { recordsOf, useModuleForms, withId } from './useModuleForms'
import { useModuleSaving } from './useModuleSaving'
import { useSorting } from './useSorting'

/**
 * The state of a showcase's designer: the menu of first-level modules, the page that is open, and every change of it. What is
 * changed shows at once as it will be; a refusal puts it back.
 */
export function useDesigner(showcase: Showcase) {
  const menu = useList(showcase.loadFirst)
  const home = useHome()
  const opened = shallowRef<Trail>([])
  /** A fixed entry of the menu that stands in the place of a page. */
  const pane = ref('')
  const isSorting = ref(false)

  const rows = useList(() => loadEntries(showcase, opened.value, { withHidden: true }), {
    about: () => opened.value.at(-1)?.moduleId,
    when: () => opened.value.length > 0,
    staysWhile: () => true, // `refresh` first looks whether the page is still there
  })

  const loaded = { opened, menu, rows, queue: inTurn() }
  const saving = useModuleSaving(showcase, loaded)
  const sorting = useSorting(showcase, loaded)
  const { first, group } = useModuleForms(showcase, {
    entries: rows,
    above: () => opened.value.at(-1)!,
    modules: () => edited.modules.value,
    edit: saving.edit,
  })
  const cases = useCaseForm([showcase], {
    list: recordsOf(rows, (entry) => entry.case),
  })
  const edited = useEditedPage(showcase, { ...loaded, forms: { first, group, cases }, saving, sorting })
  const { isUploading, leaveFor } = useLeaving([first, group, cases], home)

  // --- Walking ---

  const atHome = (): Trail => menu.rows.filter(isHomeModule)
  /** Without a trail the home page. */
  const show = leaveFor((next: Trail, nextPane?: string) => {
    opened.value = next.length || nextPane ? next : atHome()
    pane.value = nextPane ?? ''
    isSorting.value = false
    if (!next.length && !nextPane) void home.refresh()
  })
  /** After a first-level module was added or deleted. */
  const showLast = () => show(edited.modules.value.slice(-1))

  const editGroup = leaveFor(group.edit)
  const editCase = leaveFor(cases.edit)
  const addCase = leaveFor(() => {
    const { moduleId, moduleName } = opened.value.at(-1)!
    return cases.add({ [showcase.case.modules]: [{ moduleId, moduleName }] })
  })

  /** Takes in what colleagues have changed; where they have deleted what is open, the page above it shows. */
  async function refresh() {
    await menu.refresh()
    if (!opened.value.length) return home.refresh()
    const before = opened.value
    const now = await stillThere(showcase, before)
    if (opened.value === before) opened.value = now
    await rows.refresh()
  }
  useShownAgain(refresh)
  whenOutdated(refresh)
  watch(
    () => menu.rows,
    (now) => {
      const [top, ...below] = opened.value
      const found = now.find(({ moduleId }) => moduleId === top?.moduleId)
      if (found) opened.value = [found, ...below]
      else if (!pane.value) opened.value = atHome()
    },
  )

  /** True when it was deleted. */
  async function remove(module: ShowcaseModule) {
    const isDone = await runDelete({
      ask: '此操作将永久删除该模块, 是否继续?',
      send: () => deleteModule(module.moduleId),
      okText: '删除成功',
      after: module.parentId ? rows.reload : menu.reload,
    })
    // what was typed there goes with it
    for (const form of [first, group]) if (isDone && form.row?.moduleId === module.moduleId) form.visible = false
    return isDone
  }

  return reactive({
    showcase,
    home,
    menu,
    menuRecords: recordsOf(menu, withId),
    rows,
    ...edited,
    pane,

    show,
    showLast,
    openEntry: (entry: Entry) =>
      entry.module ? show([...opened.value, entry.module]) : entry.case && editCase(entry.case),
    up: () => show(opened.value.slice(0, -1)),

    save: saving.save,
    setLayout: (layout: Layout) =>
      saving.saveSetting(showcase.layoutPlace(opened.value), layout.id, showcase.withLayout),
    setTitle: (isShown: Switch) => saving.saveSetting(showcase.titlePlace!(opened.value), isShown),

    isSorting,
    /** With small cards, so that more of them fit. */
    sortEntries: (isWanted: boolean) => (isSorting.value = isWanted),
    reorder: sorting.reorder,
    reorderMenu: sorting.reorderMenu,
    remove,

    isUploading,
    setUploading: (isOn = false) => void (isUploading.value = isOn),
    /** The form of a first-level module. */
    first,
    editFirst: leaveFor(first.edit),
    async removeFirst(module: ShowcaseModule) {
      if (await remove(module)) await showLast()
    },
    /** The form of a module below the first level. */
    group,
    addGroup: leaveFor(() => group.add()),
    editGroup,
    /** The form of a case. */
    cases,
    addCase,
    editCase,
    /** 批量添加. */
    addCases: (caseIds: number[]) =>
      runAction({
        send() {
          toast.info('正在复制案例...')
          return addCasesTo(opened.value.at(-1)!.moduleId, caseIds)
        },
        okText: '案例引用成功',
        after: rows.reload,
      }),
    takeOut: (caseId: number) =>
      runAction({
        send: () => takeCaseOut(caseId, opened.value.at(-1)!.moduleId),
        okText: '成功',
        after: rows.reload,
      }),
  })
}
export type Designer = ReturnType<typeof useDesigner>
