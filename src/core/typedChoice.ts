import { refAutoReset, until, useEventListener } from '@vueuse/core'
import { useFormDisabled } from 'element-plus'
import { computed, getCurrentInstance, nextTick, onMounted, ref, shallowRef, watch, watchEffect } from 'vue'
import { holdSaves } from './blocks/useArriving'
import { toast } from './feedback'
import { clockIn } from './fields/typedDate'

interface Choice {
  currentLabel: string | number
}
export const labelOf = ({ currentLabel }: Choice) => currentLabel

/** 13:30 for 1330 and 下午1点半, as clock times are called in a list. */
const clockName = (text: string) => clockIn(text)?.slice(0, 5)

/** Whether a list shows a name to whoever types this. */
export const isFoundBy = (text: string, name: string | number) =>
  String(name).toLowerCase().includes(text.trim().toLowerCase()) || name === clockName(text)

/** The one choice that a text names, by its whole name or a part of it. */
export function namedBy<One>(text: string, found: One[], nameOf: (one: One) => string | number) {
  const called = (name?: string) => found.filter((one) => String(nameOf(one)).trim() === name)
  return [called(text.trim()), called(clockName(text)), found].find(({ length }) => length === 1)?.[0]
}

export function tellUnnamed(text: string, found: unknown[]) {
  toast.warning(found.length ? `“${text}”有多个，请选择其中一个` : `没有找到“${text}”，请重新选择`)
}

/** Whoever saves the form of this field meanwhile, or searches by it, waits, and holds back when `arrived` says no. */
export function holdForm(isArriving: () => boolean, arrived: () => Promise<boolean>) {
  holdSaves(isArriving, arrived)
  const { proxy } = getCurrentInstance()!
  const form = shallowRef<HTMLFormElement | null>()
  onMounted(() => (form.value = (proxy!.$el as Node).parentElement?.closest('form')))
  async function submit(event: Event) {
    if (!isArriving()) return
    event.preventDefault()
    event.stopImmediatePropagation()
    if (await arrived()) form.value?.requestSubmit()
  }
  useEventListener(form, 'submit', submit, { capture: true })
  return form
}

interface TypedField<One extends Choice> {
  /** The field, and its list where that is open. */
  parts: () => (HTMLElement | null | undefined)[]
  chosen: () => unknown
  /** What is typed, and not chosen yet. */
  typed: () => string
  close: () => void
  /** Puts a text into the closed field, or the name of what is chosen. */
  show: (text: string) => void
  /** Nothing while it is still looked for; a list `isComing` for a moment after its field was left. */
  find: (text: string, isComing: boolean) => One[] | undefined
  take: (choice: One) => void
}

/**
 * What is typed into a choice counts, however the field is left: the one thing that it names is taken, if need be as soon as
 * it is found, and whoever saves or searches meanwhile waits. What names nothing, or several things, stays in the field,
 * marked in red, and nothing is saved nor searched with that. Gives what gives it up.
 */
export function useTyped<One extends Choice>(kit: TypedField<One>) {
  const { typed, close, show, find, take } = kit
  const parts = computed(() => kit.parts().filter((part) => part instanceof HTMLElement))
  const field = computed(() => parts.value[0])
  /** What the field was left with, until that is taken. */
  const left = ref('')
  const isRefused = ref(false)
  const isComing = refAutoReset(false, 3000)

  function giveUp() {
    if (!left.value) return
    left.value = ''
    show('')
  }
  const tell = () => tellUnnamed(left.value, find(left.value, false) ?? [])

  function settle() {
    const found = left.value && find(left.value, isComing.value)
    if (!found) return
    const meant = namedBy(left.value, found, labelOf)
    if (meant) {
      giveUp()
      take(meant)
    } else if (!isRefused.value) {
      isRefused.value = true
      tell()
    }
  }
  watch(() => left.value && find(left.value, isComing.value), settle, { flush: 'post' })

  async function leave({ relatedTarget }: Partial<FocusEvent>) {
    if (parts.value.some((part) => part.contains(relatedTarget as Node | null))) return
    const text = typed().trim()
    if (text) close()
    isRefused.value &&= text === left.value
    left.value = text
    isComing.value = true
    settle()
    await nextTick() // the kit forgets it with its list
    show(left.value)
  }
  // capturing: the kit forgets it in a listener of its own
  useEventListener(parts, 'blur', leave, { capture: true })

  useEventListener(field, 'input', () => (left.value = ''))
  // with Tab, before the field is left: the kit's input would take the text back
  useEventListener(field, 'change', (event) => left.value && event.stopPropagation(), { capture: true })
  useEventListener(
    field,
    'keydown',
    (event) => {
      // before the browser looks for the next field, which may be there only with this choice
      if (event.key === 'Tab') void leave({})
      if (event.key !== 'Escape' || !left.value) return
      event.stopPropagation() // a dialog around it stays open
      giveUp()
    },
    { capture: true },
  )
  watchEffect(
    () =>
      field.value?.querySelector('input')?.setAttribute('aria-invalid', String(isRefused.value && left.value !== '')),
    { flush: 'post' },
  )

  // another value has come from elsewhere; a proposal for an empty field takes the place of nothing that was typed
  watch(
    () => String(kit.chosen() || ''), // of a list that is made anew with each drawing, too
    (_, before) => before && giveUp(),
  )
  watch(useFormDisabled(), (isDisabled) => isDisabled && isRefused.value && giveUp())

  const form = holdForm(
    () => left.value !== '',
    async () => {
      await until(() => !left.value || isRefused.value).toBe(true)
      if (left.value) tell()
      return !left.value
    },
  )
  useEventListener(form, 'reset', giveUp)
  return giveUp
}
