import { until } from '@vueuse/core'
import {
  computed,
  getCurrentInstance,
  inject,
  nextTick,
  onBeforeUnmount,
  onMounted,
  ref,
  shallowReactive,
  shallowRef,
  type ComponentInternalInstance,
} from 'vue'
import { isWithin, useUnsavedWork, workPlaceKey, type WorkPlace } from '../unsavedWork'

/** A field whose form can't be saved yet. */
interface FileField {
  component: ComponentInternalInstance
  node: () => Node
  place?: WorkPlace
  isArriving: () => boolean
  arrived: () => Promise<boolean>
}
const fields = shallowReactive(new Set<FileField>())

/** A form, with all that stands on its page, what an element holds, or a dialog. */
type Whole = { $el: Element } | Element | WorkPlace | null | undefined
function isIn(whole: Whole, { node, place }: FileField) {
  if (!whole || node().parentElement?.closest('[role=search]')) return false // what is searched by isn't saved
  if ('$el' in whole) return (whole.$el.closest('.form-page') ?? whole.$el).contains(node())
  return whole instanceof Element ? whole.contains(node()) : isWithin(place, whole)
}

/**
 * For a field whose files are stored while the user goes on. Whoever saves its form meanwhile waits until they have `arrived`,
 * and holds back when that says no; no way out loses them without a question.
 */
export function useArriving(isArriving: () => boolean, arrived: () => Promise<boolean>) {
  useUnsavedWork(isArriving)
  holdSaves(isArriving, arrived)
}

/** For a field that keeps showing what it can't take: no form is saved meanwhile, and whoever tries is told. */
export function useHolding(isHolding: () => boolean, tell: () => void) {
  holdSaves(isHolding, async () => {
    tell()
    return false
  })
}

/** Whoever saves the form of this field meanwhile waits, and holds back when `arrived` says no. */
export function holdSaves(isArriving: () => boolean, arrived: () => Promise<boolean>) {
  const component = getCurrentInstance()!
  const isGone = ref(false)
  const field: FileField = {
    component,
    node: () => component.proxy!.$el as Node,
    place: inject(workPlaceKey, undefined),
    isArriving,
    arrived: () => Promise.race([arrived(), until(isGone).toBe(true)]),
  }
  onMounted(() => fields.add(field))
  onBeforeUnmount(() => {
    isGone.value = true
    fields.delete(field)
  })
}

/**
 * The same for a field that takes one thing at a time. `arrive` runs what brings it, and is told whether it has come. That
 * counts while it `isMeant`: no other one is on its way, and the field is still there.
 */
export function useArrival() {
  const isRunning = ref(false)
  let hasCome = true
  let newest: unknown
  onBeforeUnmount(() => (newest = undefined))
  useArriving(
    () => isRunning.value,
    async () => {
      await until(isRunning).toBe(false)
      return hasCome
    },
  )
  async function arrive(work: (isMeant: () => boolean) => Promise<boolean>) {
    const isMeant = () => newest === work
    newest = work
    isRunning.value = true
    let isHere = false
    try {
      isHere = await work(isMeant)
    } finally {
      if (isMeant()) {
        hasCome = isHere
        isRunning.value = false
      }
    }
  }
  return { isRunning, arrive }
}

/**
 * A choice that looks something up, or asks, before it counts. The field shows it meanwhile, and whoever saves its form waits,
 * and holds back when `take` says no.
 *
 *     const storeId = useLateChoice(() => order.storeId, async (id, isMeant) => …)
 *     <el-select v-model="storeId">
 */
export function useLateChoice<Value>(
  chosen: () => Value,
  take: (choice: Value, isMeant: () => boolean) => Promise<boolean>,
) {
  const coming = shallowRef(chosen())
  const { isRunning, arrive } = useArrival()
  return computed({
    get: () => (isRunning.value ? coming.value : chosen()),
    set(choice) {
      coming.value = choice
      void arrive(async (isMeant) => choice === chosen() || take(choice, isMeant))
    },
  })
}

/** Whether files are on their way into it, or got stuck. */
export const isArriving = (whole: Whole) => underWay((field) => isIn(whole, field)) !== undefined

function showMissing(field: FileField) {
  const node = field.node()
  node.dispatchEvent(new Event('invalid', { bubbles: true })) // whoever keeps it out of sight shows it
  void nextTick(() => node.parentElement?.scrollIntoView?.({ block: 'center' }))
}

/**
 * Ask this before anything else of a save looks at the form: it waits for the files on their way. False when one is missing,
 * which its field tells, or when the form was closed meanwhile.
 *
 *     if (!(await hasAllFiles(() => control.value))) return
 */
export async function hasAllFiles(current: () => Whole) {
  const whole = current()
  return (await haveArrived((field) => isIn(whole, field))) && current() === whole
}

type IsMeant = (field: FileField) => boolean
const underWay = (isMeant: IsMeant) => [...fields].find((field) => isMeant(field) && field.isArriving())

async function haveArrived(isMeant: IsMeant) {
  // another one may begin while the first is waited for
  for (let field = underWay(isMeant); field; field = underWay(isMeant)) {
    const isWhole = await field.arrived()
    await nextTick() // the form has what follows from them
    if (field.place?.isOpen?.() === false) return false
    if (isWhole) continue
    showMissing(field)
    return false
  }
  return true
}

/**
 * Ask this before the calling component searches: what is typed into its search counts. False while something there can't be
 * read, which its field tells; at once true where nothing is typed.
 */
export function useTypedSearch() {
  const own = getCurrentInstance()
  function isOwn({ component, node }: FileField) {
    let around: ComponentInternalInstance | null = component
    while (around && around !== own) around = around.parent
    return around !== null && node().parentElement?.closest('[role=search], .search-field') != null
  }
  // a field takes what was typed a moment after it was left
  return () => !underWay(isOwn) || nextTick().then(() => haveArrived(isOwn))
}

/** For a button that saves what stands around it: `@click="onceWhole($event, () => save(row))"`. */
export async function onceWhole({ currentTarget }: Event, save: () => unknown) {
  const whole = (currentTarget as Element).closest('tr, form, section, [role=group], [role=dialog]')
  if (await hasAllFiles(() => whole)) await save()
}
