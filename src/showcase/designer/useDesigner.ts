import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { runAction, useFormDialog, useList } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { isAlike } from '@/core/helpers/mergeChanges'
import { mapData, type CallResult } from '@/core/request'
import type { Layout } from '../layouts'
import {
  addCasesTo,
  blankCase,
  blankHome,
  deleteModule,
  loadCase,
  loadHome,
  loadModulesBelow,
  saveHome as sendHome,
  sortCases,
  sortModules,
  takeCaseOut,
  type CaseForm,
  type HomeSettings,
  type ShowcaseModule,
  type Switch,
} from '../showcase.api'
import { loadEntries, moduleEntry, pageOf, type Entry, type Trail } from '../showcase'
import type { GroupForm, Showcase } from '../showcases'

type Changes = Partial<ShowcaseModule>

/** Of a group that is being added. */
export const draftId = 0

const changesOf = (row: ShowcaseModule, form: Changes): Changes =>
  Object.fromEntries(Object.entries(form).filter(([field, value]) => !isAlike(value, row[field as keyof Changes])))

/** Everything is saved in its turn: each save reads the record first. */
function inTurn() {
  let last: Promise<unknown> = Promise.resolve()
  return <T>(work: () => Promise<T>) => {
    const own = last.then(work)
    last = own.catch(() => {})
    return own
  }
}

/**
 * The state of a showcase's designer: the menu of first-level modules, the page that is open, and every change of it. What is
 * changed shows at once as it will be; a refusal puts it back.
 */
export function useDesigner(showcase: Showcase) {
  const menu = useList(showcase.loadFirst)
  const stored = shallowRef<Trail>([])
  /** A fixed entry of the menu that stands in the place of a page. */
  const pane = ref('')
  const isSorting = ref(false)

  // --- What is shown ---

  /** Changes that are on their way. */
  const waiting = shallowRef<{ moduleId: number; changes: Changes }[]>([])
  const asWanted = (module: ShowcaseModule): ShowcaseModule =>
    waiting.value.reduce(
      (seen, { moduleId, changes }) => (moduleId === seen.moduleId ? { ...seen, ...changes } : seen),
      module,
    )
  const trail = computed<Trail>(() => stored.value.map(asWanted))
  const open = computed(() => trail.value.at(-1))
  const page = computed(() => pageOf(showcase, trail.value))

  const rows = useList(() => loadEntries(showcase, stored.value, { withHidden: true }), {
    about: () => open.value?.moduleId,
    when: () => stored.value.length > 0,
  })
  /** An order that is on its way, and of what. */
  const order = shallowRef<{ of: number; ids: number[] }>()
  function inOrder<T>(things: readonly T[], of: number, idOf: (thing: T) => number) {
    const ids = order.value?.of === of ? order.value.ids : []
    const place = (thing: T) => (ids.includes(idOf(thing)) ? ids.indexOf(idOf(thing)) : ids.length)
    return things.toSorted((one, other) => place(one) - place(other))
  }

  const firstLevel = computed(() =>
    inOrder(menu.rows.toSorted((one, other) => one.sort - other.sort).map(asWanted), 0, ({ moduleId }) => moduleId),
  )
  /** Those that can be put in order; the site's home module stands apart. */
  const modules = computed(() => firstLevel.value.filter(({ isHomePage }) => Number(isHomePage) !== 1))
  const homeModule = computed(() => firstLevel.value.find(({ isHomePage }) => Number(isHomePage) === 1))

  const loadedHome = useList(async () => mapData(await loadHome(), (home) => (home ? [home] : [])))
  const waitingHome = shallowRef<Partial<HomeSettings>[]>([])
  const home = computed((): HomeSettings => Object.assign(blankHome(), loadedHome.rows[0], ...waitingHome.value))

  // --- Groups: the modules below the first level ---

  const group = useFormDialog<GroupForm, ShowcaseModule>({
    blank: showcase.blankGroup,
    fromRow: (row) => {
      const blank = showcase.blankGroup()
      const fields = Object.keys(blank) as (keyof GroupForm)[]
      return Object.assign(blank, ...fields.map((field) => ({ [field]: row[field] ?? blank[field] }))) as GroupForm
    },
    check: ({ coverUrl, moduleName }, row) => {
      const title = moduleName.trim()
      if (!coverUrl) return '请选择封面图！'
      if (!title) return '请输入分类标题！'
      // a title from earlier passes until it is changed
      const isTooLong = title.length > showcase.longestTitle && title !== row?.moduleName
      return isTooLong ? `案例标题限制${showcase.longestTitle}位` : undefined
    },
    save: (form, row) => {
      if (row) return edit(row, changesOf(row, form))
      const above = stored.value.at(-1)!
      return showcase.addBelow({ ...form, parentId: above.moduleId, level: Number(above.level) + 1 })
    },
    okText: (row) => (row ? '修改成功' : '添加成功'),
    closeAsk: '分类的修改尚未保存，确定放弃?',
    list: {
      get rows() {
        return rows.rows.flatMap(({ module }) => (module ? { ...module, id: module.moduleId } : []))
      },
      get failed() {
        return rows.failed
      },
      get loading() {
        return rows.loading
      },
      reload: () => rows.reload(),
    },
  })

  /** The entries of the open page, as they are being edited too. */
  const entries = computed((): Entry[] => {
    if (page.value.kind === 'home') return modules.value.map(moduleEntry)
    const seen = inOrder(rows.rows, open.value!.moduleId, ({ id }) => id).map((entry) => {
      if (!entry.module) return entry
      const isEdited = group.visible && group.row?.moduleId === entry.id
      return moduleEntry({ ...asWanted(entry.module), ...(isEdited && group.form) })
    })
    const isAdding = group.visible && group.isNew && page.value.kind === 'modules'
    const added = { ...group.form, moduleId: draftId } as ShowcaseModule
    return isAdding ? [...seen, moduleEntry(added)] : seen
  })

  // --- Walking ---

  /** A case in the side panel: its form as it was loaded, or a new one. */
  const openCase = shallowRef<CaseForm>()
  /** Set by the form: asks whether what was typed may go. */
  const guard = shallowRef<() => Promise<boolean>>()

  async function mayLeaveForms() {
    if (group.visible) await group.close()
    if (group.visible || (openCase.value && !((await guard.value?.()) ?? true))) return false
    openCase.value = undefined
    return true
  }

  async function show(next: Trail, nextPane = '') {
    if (!(await mayLeaveForms())) return false
    stored.value = next
    pane.value = nextPane
    isSorting.value = false
    return true
  }
  const editGroup = async (module: ShowcaseModule) => (await mayLeaveForms()) && group.edit(module)

  // the first module as it is now; if a colleague has deleted it, its page is gone
  watch(
    () => menu.rows,
    (now) => {
      const [first, ...below] = stored.value
      if (!first) return
      const found = now.find(({ moduleId }) => moduleId === first.moduleId)
      stored.value = found ? [found, ...below] : []
    },
  )

  // --- Changing ---

  const queue = inTurn()

  /** The record as it is now: it is saved whole, and what colleagues have changed meanwhile stays. */
  async function read({ moduleId, parentId }: ShowcaseModule): Promise<CallResult<ShowcaseModule>> {
    const siblings = await (parentId ? loadModulesBelow(parentId, { withHidden: true }) : showcase.loadFirst())
    const found = siblings.ok && siblings.data?.find((one) => one.moduleId === moduleId)
    if (found) return { ok: true, data: found, msg: '' }
    if (!siblings.ok) return mapData(siblings, (list) => list![0]!)
    const msg = '该模块已被删除'
    toast.error(msg)
    return { ok: false, why: 'refused', msg }
  }

  /** Saves some fields of a module, and takes the new record where it is open. */
  const edit = (module: ShowcaseModule, changes: Changes): Promise<CallResult<unknown>> =>
    queue(async () => {
      const now = await read(module)
      if (!now.ok) return now
      const saved = { ...now.data, ...changes }
      const result = await showcase.edit(saved)
      if (result.ok) {
        stored.value = stored.value.map((one) => (one.moduleId === saved.moduleId ? saved : one))
        if (!saved.parentId) await menu.reload()
      }
      return result
    })

  /** The one road of layouts, titles, switches and forms. True when the service has taken it. */
  async function save(module: ShowcaseModule, changes: Changes, okText = '成功') {
    const own = { moduleId: module.moduleId, changes }
    waiting.value = [...waiting.value, own]
    const isDone = await runAction({
      send: () => edit(module, changes),
      okText,
      after: () => (module.parentId && stored.value.length ? rows.reload() : undefined),
    })
    waiting.value = waiting.value.filter((one) => one !== own)
    return isDone
  }

  function saveSetting(place: { module: ShowcaseModule; field: keyof ShowcaseModule }, value: number, more?: Changes) {
    return save(place.module, { [place.field]: value, ...more })
  }

  async function saveHome(changes: Partial<HomeSettings>) {
    waitingHome.value = [...waitingHome.value, changes]
    const isDone = await runAction({
      send: () => queue(() => sendHome(changes)),
      okText: '成功',
      after: loadedHome.reload,
    })
    waitingHome.value = waitingHome.value.filter((one) => one !== changes)
    return isDone
  }

  /** Puts the entries of the open page, or first-level modules, in this order. */
  async function sort(
    of: number,
    ids: number[],
    send: () => Promise<CallResult<unknown>>,
    reload: () => Promise<void>,
  ) {
    const own = { of, ids }
    order.value = own
    await runAction({ send: () => queue(send), okText: '排序成功', after: reload })
    if (order.value === own) order.value = undefined
  }
  const placesOf = (ids: number[], first: number) => ids.map((id, place) => ({ id, sort: place + first }))

  function reorder(next: Entry[]) {
    const ids = next.flatMap(({ id }) => (id === draftId ? [] : id))
    const { moduleId } = open.value!
    const send = () =>
      page.value.kind === 'cases' ? sortCases(moduleId, placesOf(ids, 0)) : sortModules(placesOf(ids, 0))
    return sort(moduleId, ids, send, rows.reload)
  }

  function reorderMenu(next: ShowcaseModule[]) {
    const ids = next.map(({ moduleId }) => moduleId)
    const home = homeModule.value ? [{ id: homeModule.value.moduleId, sort: 1 }] : []
    return sort(0, ids, () => sortModules([...home, ...placesOf(ids, showcase.firstNumber)]), menu.reload)
  }

  /** True when it was deleted. */
  const remove = (module: ShowcaseModule) =>
    runAction({
      ask: '此操作将永久删除该模块, 是否继续?',
      declinedText: '已取消删除',
      send: () => deleteModule(module.moduleId),
      okText: '删除成功',
      after: module.parentId ? rows.reload : menu.reload,
    })

  async function showLast() {
    await menu.reload()
    const last = modules.value.at(-1)
    await show(last ? [last] : [])
  }

  async function editCase(id: number) {
    if (!(await mayLeaveForms())) return
    await runAction({ send: () => loadCase(id), after: (record) => (openCase.value = record) })
  }
  async function addCase() {
    if (!(await mayLeaveForms()) || !open.value) return
    const { moduleId, moduleName } = open.value
    openCase.value = { ...blankCase(), [showcase.case.modules]: [{ moduleId, moduleName }] }
  }

  return reactive({
    showcase,
    home,
    saveHome,
    menu,
    modules,
    homeModule,
    trail,
    open,
    page,
    pane,
    entries,
    rows,
    isSorting,
    show,
    showLast,
    openEntry: (entry: Entry) =>
      entry.module ? show([...stored.value, entry.module]) : entry.case && editCase(entry.id),
    up: () => show(stored.value.slice(0, -1)),

    save,
    setLayout: (layout: Layout, more?: Changes) => saveSetting(showcase.layoutPlace(stored.value), layout.id, more),
    setTitle: (isShown: Switch) => saveSetting(showcase.titlePlace!(stored.value), isShown),
    /** With small cards, so that more of them fit. */
    sortEntries: (isWanted: boolean) => (isSorting.value = isWanted),
    reorder,
    reorderMenu,
    remove,

    group,
    addGroup: async () => (await mayLeaveForms()) && group.add(),
    editGroup,

    openCase,
    guard,
    addCase,
    editCase,
    caseSaved: () => {
      openCase.value = undefined
      return rows.reload()
    },
    closeCase: () => (openCase.value = undefined),
    addCases: (caseIds: number[]) =>
      runAction({
        send: () => addCasesTo(open.value!.moduleId, caseIds),
        okText: '案例引用成功',
        after: rows.reload,
      }),
    takeOut: (caseId: number) =>
      runAction({ send: () => takeCaseOut(caseId, open.value!.moduleId), okText: '成功', after: rows.reload }),
  })
}
export type Designer = ReturnType<typeof useDesigner>
