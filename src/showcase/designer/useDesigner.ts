import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { runAction, useFormDialog, useList, type List } from '@/core/blocks'
import { ask, toast } from '@/core/feedback'
import { isAlike } from '@/core/helpers/mergeChanges'
import { mapData, type CallResult } from '@/core/request'
import { useUnsavedWork } from '@/core/unsavedWork'
import { useCaseForm } from '../case-form/useCaseForm'
import type { Layout } from '../layouts'
import {
  addCasesTo,
  blankHome,
  deleteModule,
  loadHome,
  loadModulesBelow,
  saveHome as sendHome,
  sortCases,
  sortModules,
  takeCaseOut,
  type HomeSettings,
  type ShowcaseCase,
  type ShowcaseModule,
  type Switch,
} from '../showcase.api'
import { caseEntry, loadEntries, moduleEntry, pageOf, type Entry, type Trail } from '../showcase'
import type { FirstForm, GroupForm, Showcase } from '../showcases'

type Changes = Partial<Omit<ShowcaseModule, 'moduleId'>>

/** Of a group that is being added. */
export const draftId = 0

const changesOf = (row: ShowcaseModule, form: Changes): Changes =>
  Object.fromEntries(Object.entries(form).filter(([field, value]) => !isAlike(value, row[field as keyof Changes])))

const withId = (module: ShowcaseModule) => ({ ...module, id: module.moduleId })

/** What a list shows, as the records that `useFormDialog` looks for what it has added. */
const recordsOf = (list: Pick<List<object>, 'failed' | 'loading' | 'reload'>, records: () => object[]) => ({
  get rows() {
    return records()
  },
  get failed() {
    return list.failed
  },
  get loading() {
    return list.loading
  },
  reload: () => list.reload(),
})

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
  /** A module as it is being edited. */
  function asWanted(module: ShowcaseModule): ShowcaseModule {
    const seen = { ...module }
    for (const { moduleId, changes } of waiting.value) if (moduleId === seen.moduleId) Object.assign(seen, changes)
    for (const form of [first, group])
      if (form.visible && form.row?.moduleId === seen.moduleId) Object.assign(seen, form.form)
    return seen
  }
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
  /** What was changed on the home page and isn't saved yet. */
  const homeChanges = shallowRef<Partial<HomeSettings>>({})
  const storedHome = computed((): HomeSettings => ({ ...blankHome(), ...loadedHome.rows[0] }))
  const home = computed((): HomeSettings => ({ ...storedHome.value, ...homeChanges.value }))
  const isHomeChanged = computed(() => Object.keys(homeChanges.value).length > 0)
  useUnsavedWork(() => isHomeChanged.value)
  const isTablet = ref(false)

  // --- First-level modules, and the groups below them ---

  const formOf = <Form extends object>(blank: Form, row: ShowcaseModule): Form => {
    for (const field of Object.keys(blank) as (keyof Form & keyof ShowcaseModule)[]) {
      Object.assign(blank, { [field]: row[field] ?? blank[field] })
    }
    return blank
  }

  const first = useFormDialog<FirstForm, ShowcaseModule>({
    blank: showcase.first.blank,
    fromRow: (row) => formOf(showcase.first.blank(), row),
    rules: showcase.first.rules,
    save: (form, row) => edit(row!, changesOf(row!, form)),
    okText: '修改成功',
    closeAsk: '模块的修改尚未保存，确定放弃?',
  })

  const group = useFormDialog<GroupForm, ShowcaseModule>({
    blank: showcase.blankGroup,
    fromRow: (row) => formOf(showcase.blankGroup(), row),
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
    list: recordsOf(rows, () => rows.rows.flatMap(({ module }) => (module ? withId(module) : []))),
  })

  const cases = useCaseForm([showcase], {
    closeAsk: '案例的修改尚未保存，确定放弃?',
    list: recordsOf(rows, () => rows.rows.flatMap((entry) => entry.case ?? [])),
  })

  /** The entries of the open page, as they are being edited too. */
  const entries = computed((): Entry[] => {
    if (page.value.kind === 'home') return modules.value.map(moduleEntry)
    const seen = inOrder(rows.rows, open.value!.moduleId, ({ id }) => id).map((entry) => {
      if (entry.module) return moduleEntry(asWanted(entry.module))
      const isEdited = cases.visible && !cases.loading && cases.row?.id === entry.id
      return isEdited ? caseEntry(showcase, { ...entry.case!, ...cases.form, id: entry.id }) : entry
    })
    if (group.visible && group.isNew) seen.push(moduleEntry({ ...group.form, moduleId: draftId } as ShowcaseModule))
    if (cases.visible && cases.isNew) seen.push(caseEntry(showcase, { ...cases.form, id: draftId } as ShowcaseCase))
    return seen
  })

  // --- Walking ---

  async function mayLeaveForms() {
    for (const form of [first, group, cases]) {
      if (form.visible) await form.close()
      if (form.visible) return false
    }
    if (isHomeChanged.value && !(await ask('首页的修改尚未保存，确定放弃?'))) return false
    homeChanges.value = {}
    return true
  }

  async function show(next: Trail, nextPane = '') {
    if (!(await mayLeaveForms())) return false
    stored.value = next
    pane.value = nextPane
    isSorting.value = false
    if (!next.length && !nextPane) void loadedHome.refresh()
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

  function changeHome(changes: Partial<HomeSettings>) {
    const all = Object.entries({ ...homeChanges.value, ...changes })
    const differing = all.filter(([field, value]) => !isAlike(value, storedHome.value[field as keyof HomeSettings]))
    homeChanges.value = Object.fromEntries(differing)
  }
  async function saveHome() {
    const sent = homeChanges.value
    await runAction({ send: () => sendHome(sent), okText: '成功', after: loadedHome.reload })
    changeHome({}) // what is stored by now is no change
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

  /** After a first-level module was added or deleted. */
  async function showLast() {
    const last = modules.value.at(-1)
    await show(last ? [last] : [])
  }

  const editCase = async (record: ShowcaseCase) => (await mayLeaveForms()) && cases.edit(record)
  async function addCase() {
    const { moduleId, moduleName } = open.value!
    if (await mayLeaveForms()) await cases.add({ [showcase.case.modules]: [{ moduleId, moduleName }] })
  }

  return reactive({
    showcase,
    home,
    isHomeChanged,
    changeHome,
    saveHome,
    dropHome: () => (homeChanges.value = {}),
    homeFailed: computed(() => loadedHome.failed && !loadedHome.rows.length),
    reloadHome: loadedHome.reload,
    isTablet,
    showTablet: (isWanted: boolean) => (isTablet.value = isWanted),
    menu,
    menuRecords: recordsOf(menu, () => menu.rows.map(withId)),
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
      entry.module ? show([...stored.value, entry.module]) : entry.case && editCase(entry.case),
    up: () => show(stored.value.slice(0, -1)),

    save,
    setLayout: (layout: Layout, more?: Changes) => saveSetting(showcase.layoutPlace(stored.value), layout.id, more),
    setTitle: (isShown: Switch) => saveSetting(showcase.titlePlace!(stored.value), isShown),
    /** With small cards, so that more of them fit. */
    sortEntries: (isWanted: boolean) => (isSorting.value = isWanted),
    reorder,
    reorderMenu,
    remove,

    first,
    editFirst: async (module: ShowcaseModule) => (await mayLeaveForms()) && first.edit(module),
    async removeFirst(module: ShowcaseModule) {
      if (!(await remove(module))) return
      await showLast()
    },
    group,
    addGroup: async () => (await mayLeaveForms()) && group.add(),
    editGroup,

    cases,
    addCase,
    editCase,
    /** 批量添加. */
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
