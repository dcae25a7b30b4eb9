import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { runAction, runDelete, useList, useShownAgain } from '@/core/blocks'
import { ask, toast } from '@/core/feedback'
import { whenOutdated, type CallResult } from '@/core/request'
import { useCaseForm } from '../case-form/useCaseForm'
import type { Layout } from '../layouts'
import {
  addCasesTo,
  deleteModule,
  sortCases,
  sortModules,
  takeCaseOut,
  type ShowcaseCase,
  type ShowcaseModule,
  type Switch,
} from '../showcase.api'
import { caseEntry, loadEntries, moduleEntry, pageOf, type Entry, type Trail } from '../pageContents'
import type { SettingPlace, Showcase } from '../counterAndSite'
import { inTurn, saveModule, stillThere, usePendingOrder, type Changes } from './saving'
import { useHome } from './useHome'
import { recordsOf, useModuleForms, withId } from './useModuleForms'

/** The site's home page is a module too. */
const isHome = ({ isHomePage }: ShowcaseModule) => Number(isHomePage) === 1

/** Of an entry that is being added. */
export const draftId = 0

/**
 * The state of a showcase's designer: the menu of first-level modules, the page that is open, and every change of it. What is
 * changed shows at once as it will be; a refusal puts it back.
 */
export function useDesigner(showcase: Showcase) {
  const menu = useList(showcase.loadFirst)
  const home = useHome()
  const stored = shallowRef<Trail>([])
  /** A fixed entry of the menu that stands in the place of a page. */
  const pane = ref('')
  const isSorting = ref(false)
  const queue = inTurn()
  const { inOrder, sort } = usePendingOrder(queue)

  // --- What is shown ---

  const rows = useList(() => loadEntries(showcase, stored.value, { withHidden: true }), {
    about: () => stored.value.at(-1)?.moduleId,
    when: () => stored.value.length > 0,
    staysWhile: () => true, // `refresh` first looks whether the page is still there
  })

  const { first, group } = useModuleForms(showcase, {
    entries: rows,
    above: () => stored.value.at(-1)!,
    modules: () => modules.value,
    edit,
  })
  const cases = useCaseForm([showcase], {
    list: recordsOf(rows, (entry) => entry.case),
  })

  /** Changes that are on their way. */
  const waiting = shallowRef<{ moduleId: number; changes: Changes }[]>([])
  /** A module as it is being edited. */
  function asWanted(module: ShowcaseModule): ShowcaseModule {
    const open = [first, group].filter(({ visible, row }) => visible && row?.moduleId === module.moduleId)
    const sent = waiting.value.filter(({ moduleId }) => moduleId === module.moduleId)
    return Object.assign(
      { ...module },
      ...sent.map(({ changes }) => changes),
      ...open.map(({ form }) => form),
    ) as ShowcaseModule
  }
  function asEdited(entry: Entry): Entry {
    if (entry.module) return moduleEntry(asWanted(entry.module))
    const isOpen = cases.visible && !cases.loading && cases.row?.id === entry.id
    return isOpen ? caseEntry(showcase, { ...entry.case!, ...cases.form, id: entry.id }) : entry
  }

  const trail = computed<Trail>(() => stored.value.map(asWanted))
  const open = computed(() => trail.value.at(-1))
  const page = computed(() => pageOf(showcase, trail.value))

  const firstLevel = computed(() => {
    const modules = menu.rows.toSorted((one, other) => one.sort - other.sort).map(asWanted)
    return inOrder(modules, 0, ({ moduleId }) => moduleId)
  })
  /** Those that can be put in order; the site's home module stands apart. */
  const modules = computed(() => firstLevel.value.filter((module) => !isHome(module)))
  const homeModule = computed(() => firstLevel.value.find(isHome))

  const entries = computed((): Entry[] => {
    if (!open.value) return modules.value.map(moduleEntry)
    const seen = inOrder(rows.rows, open.value.moduleId, ({ id }) => id).map(asEdited)
    if (group.visible && group.isNew) seen.push(moduleEntry({ ...group.form, moduleId: draftId } as ShowcaseModule))
    if (cases.visible && cases.isNew) seen.push(caseEntry(showcase, { ...cases.form, id: draftId } as ShowcaseCase))
    return seen
  })

  // --- Walking ---

  /** The open form has files that aren't stored yet. */
  const isUploading = ref(false)

  /** Asks where something was typed or chosen and isn't saved. */
  async function mayLeave() {
    for (const form of [first, group, cases].filter(({ visible }) => visible)) {
      const mayDrop = form.isChanged || !isUploading.value || (await ask('图片尚未上传完, 确定放弃?'))
      if (mayDrop) await form.close()
      if (form.visible) return false
    }
    return home.mayLeave()
  }
  const leaveFor =
    <Given extends unknown[]>(next: (...given: Given) => unknown) =>
    async (...given: Given) => {
      if (await mayLeave()) await next(...given)
    }

  const atHome = (): Trail => menu.rows.filter(isHome)
  /** Without a trail the home page. */
  const show = leaveFor((next: Trail, nextPane?: string) => {
    stored.value = next.length || nextPane ? next : atHome()
    pane.value = nextPane ?? ''
    isSorting.value = false
    if (!next.length && !nextPane) void home.refresh()
  })
  /** After a first-level module was added or deleted. */
  const showLast = () => show(modules.value.slice(-1))

  const editGroup = leaveFor(group.edit)
  const editCase = leaveFor(cases.edit)
  const addCase = leaveFor(() => {
    const { moduleId, moduleName } = stored.value.at(-1)!
    return cases.add({ [showcase.case.modules]: [{ moduleId, moduleName }] })
  })

  /** Takes in what colleagues have changed; where they have deleted what is open, the page above it shows. */
  async function refresh() {
    await menu.refresh()
    if (!stored.value.length) return home.refresh()
    const before = stored.value
    const now = await stillThere(showcase, before)
    if (stored.value === before) stored.value = now
    await rows.refresh()
  }
  useShownAgain(refresh)
  whenOutdated(refresh)
  watch(
    () => menu.rows,
    (now) => {
      const [opened, ...below] = stored.value
      const found = now.find(({ moduleId }) => moduleId === opened?.moduleId)
      if (found) stored.value = [found, ...below]
      else if (!pane.value) stored.value = atHome()
    },
  )

  // --- Changing ---

  /** Saves some fields of a module, and takes the new record where it is open. */
  async function edit(module: ShowcaseModule, changes: Changes): Promise<CallResult<unknown>> {
    const result = await queue(() => saveModule(showcase, module, changes))
    if (result.ok) {
      const { data: saved } = result
      stored.value = stored.value.map((one) => (one.moduleId === saved.moduleId ? saved : one))
      await (saved.parentId ? stored.value.length && rows.reload() : menu.reload())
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
  const saveSetting = ({ module, field }: SettingPlace, value: number, more?: Changes) =>
    save(module, { ...more, [field]: value })

  const placesOf = (ids: number[], from: number) => ids.map((id, place) => ({ id, sort: place + from }))

  /** Puts the entries of the open page in this order. */
  function reorder(next: Entry[]) {
    const ids = next.flatMap(({ id }) => (id === draftId ? [] : id))
    const { moduleId } = stored.value.at(-1)!
    const isOfCases = page.value.kind === 'cases'
    const send = () => (isOfCases ? sortCases(moduleId, placesOf(ids, 0)) : sortModules(placesOf(ids, 0)))
    return sort(moduleId, ids, send, rows)
  }

  function reorderMenu(next: ShowcaseModule[]) {
    const ids = next.map(({ moduleId }) => moduleId)
    const before = homeModule.value ? [{ id: homeModule.value.moduleId, sort: 1 }] : []
    return sort(0, ids, () => sortModules([...before, ...placesOf(ids, showcase.firstNumber)]), menu)
  }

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
    modules,
    homeModule,
    rows,
    entries,
    trail,
    open,
    page,
    pane,

    show,
    showLast,
    openEntry: (entry: Entry) =>
      entry.module ? show([...stored.value, entry.module]) : entry.case && editCase(entry.case),
    up: () => show(stored.value.slice(0, -1)),

    save,
    setLayout: (layout: Layout) => saveSetting(showcase.layoutPlace(stored.value), layout.id, showcase.withLayout),
    setTitle: (isShown: Switch) => saveSetting(showcase.titlePlace!(stored.value), isShown),

    isSorting,
    /** With small cards, so that more of them fit. */
    sortEntries: (isWanted: boolean) => (isSorting.value = isWanted),
    reorder,
    reorderMenu,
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
          return addCasesTo(stored.value.at(-1)!.moduleId, caseIds)
        },
        okText: '案例引用成功',
        after: rows.reload,
      }),
    takeOut: (caseId: number) =>
      runAction({
        send: () => takeCaseOut(caseId, stored.value.at(-1)!.moduleId),
        okText: '成功',
        after: rows.reload,
      }),
  })
}
export type Designer = ReturnType<typeof useDesigner>
