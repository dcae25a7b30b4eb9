import {
  getCurrentInstance,
  h,
  inject,
  onErrorCaptured,
  onScopeDispose,
  provide,
  ref,
  render,
  watch,
  type Component,
} from 'vue'
import { matchedRouteKey } from 'vue-router'
import { toast } from '../feedback'
import { whileBusy } from '../presses'
import { workPlaceKey } from '../unsavedWork'
import { isDrawingFault } from './drawingFaults'
import { openingKey, useInView, type Opening } from './opening'

type PropsOf<Dialog> = Dialog extends new () => { $props: infer Props }
  ? Props
  : Dialog extends (props: infer Props, ...rest: never[]) => unknown
    ? Props
    : never
type AnswerOf<Dialog> = PropsOf<Dialog> extends { onAnswer?: (answer: infer Answer) => unknown } ? Answer : never
type Open<Dialog> = (
  ...props: object extends PropsOf<Dialog> ? [props?: PropsOf<Dialog>] : [props: PropsOf<Dialog>]
) => Promise<AnswerOf<Dialog> | undefined>

const fadingTime = 400

/** A dialog that only shows something declares none. */
function givesAnswer(dialog: Component) {
  const { emits = [] } = dialog as { emits?: string[] | object }
  return (Array.isArray(emits) ? emits : Object.keys(emits)).includes('answer')
}

/**
 * A dialog that is awaited like `ask()` and needs no place in the template. Each opening makes the component anew with
 * the props given. It holds a `PlainDialog` or `SideDrawer` without `v-model`, or a `FormDialog` that it opens at once,
 * and emits `answer`. Closing it gives undefined, as does a further call while it is open. It ends with its screen.
 *
 *     const askRefund = useAnswer(() => import('./RefundDialog.vue'))
 *     if (await askRefund({ order })) await list.reload()
 */
export function useAnswer<Dialog>(load: () => Promise<{ default: Dialog }>): Open<Dialog>
export function useAnswer<Dialog>(dialog: Dialog): Open<Dialog>
export function useAnswer(source: unknown) {
  const owner = getCurrentInstance()
  const isInView = owner ? useInView() : ref(true)
  const screen = owner ? inject(matchedRouteKey, undefined) : undefined
  let isTaken = false
  let isOwnerGone = false
  const removals = new Set<() => void>()
  onScopeDispose(() => {
    isOwnerGone = true
    for (const remove of removals) remove()
  }, true)

  async function fetchDialog() {
    try {
      return (await whileBusy(source as () => Promise<{ default: Component }>)).default
    } catch (error) {
      console.error(error)
      toast.error('加载失败，请检查网络后重试')
    }
  }

  function show(dialog: Component, props: object, resolve: (answer: unknown) => void) {
    const opening: Opening = { isInView, isOver: ref(false), openFrames: ref(0) }
    const place = document.createElement('div')
    function remove() {
      removals.delete(remove)
      render(null, place)
      resolve(undefined)
    }
    function end(answer?: unknown) {
      if (opening.isOver.value) return
      opening.isOver.value = true
      resolve(answer)
      setTimeout(() => removals.has(remove) && remove(), fadingTime)
    }
    let isDrawn = false
    const root = h({
      setup() {
        provide(openingKey, opening)
        provide(workPlaceKey, opening)
        onErrorCaptured((error, _, info) => {
          // one that stands already may hold what was typed
          if (isDrawn || !isDrawingFault(info)) return true
          console.error(error)
          if (!opening.isOver.value) toast.error('打开失败，请重试')
          end()
          return false
        })
        if (screen) provide(matchedRouteKey, screen) // what is typed in it is that screen's unsaved work
        watch(opening.openFrames, (count) => count || end(), { flush: 'post' })
        return () => h(dialog, givesAnswer(dialog) ? { ...props, onAnswer: end } : { ...props })
      },
    })
    root.appContext = owner?.appContext ?? null
    removals.add(remove)
    setTimeout(() => (isDrawn = true))
    render(root, place)
  }

  return async (props: object = {}) => {
    if (isTaken) return undefined
    isTaken = true
    try {
      const dialog = typeof source === 'function' ? await fetchDialog() : (source as Component)
      return dialog && !isOwnerGone ? await new Promise((resolve) => show(dialog, props, resolve)) : undefined
    } finally {
      isTaken = false
    }
  }
}
