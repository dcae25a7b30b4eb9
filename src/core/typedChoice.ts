import { refAutoReset, until, useEventListener } from '@vueuse/core'
import { useFormDisabled } from 'element-plus'
import { computed, getCurrentInstance, onMounted, shallowRef, watch, watchPostEffect, type Ref } from 'vue'
import { holdSaves } from './blocks/useArriving'
import { toast } from './feedback'
import { clockIn } from './fields/typedDate'

interface Choice {
  currentLabel: string | number
  isDisabled: boolean
}
const labelOf = ({ currentLabel }: Choice) => currentLabel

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

/** 10 is a part of 10:30, and another time. */
const isOtherTime = (text: string, name: string) =>
  clockName(name) === name && ![undefined, name].includes(clockName(text))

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
  isOpen: Ref<boolean>
  /** What was typed, and isn't chosen yet. */
  typed: Ref<string>
  chosen: () => unknown
  isSeveral: () => boolean
  /** Puts a text into the closed field, or the name of what is chosen. */
  show: (text: string) => void
  /** Also what can't be chosen now; nothing while it is still looked for, as in a list that `isComing`. */
  find: (text: string, isComing: boolean) => One[] | undefined
  /** Where the arrow keys have led in the list. */
  marked?: () => One | undefined
  /** False where it is chosen already. */
  take: (choice: One) => boolean
}

/** A click on one of these chooses, or empties the field. */
const picks =
  ':is([role=option], [role=menuitem], .el-cascader__suggestion-item):not(.is-disabled), .el-select__clear, .icon-circle-close'

/**
 * What is typed into a choice counts wherever its list closes: the one thing that it names is taken, if need be as soon as
 * it is found, and whoever saves or searches meanwhile waits. What names nothing, or several things, stays in the field,
 * marked in red, and nothing is saved nor searched with that. Gives what such a text may mean.
 */
export function useTyped<One extends Choice>({ isOpen, typed, isSeveral, show, find, take, ...kit }: TypedField<One>) {
  const parts = computed(() => kit.parts().filter((part) => part instanceof HTMLElement))
  const field = computed(() => kit.parts()[0])
  /** Where several are chosen from a tree, the last one is for typing. */
  const input = () => [...field.value!.querySelectorAll('input')].at(-1)!
  const refused = shallowRef<One[]>()
  watch(typed, () => (refused.value = undefined), { flush: 'sync' })
  const isComing = refAutoReset(false, 3000)

  const search = () =>
    find(typed.value, isComing.value)?.filter((one) => !isOtherTime(typed.value, String(labelOf(one))))
  function tell() {
    const [only, ...others] = refused.value!
    if (only && !others.length) toast.warning(`“${labelOf(only)}”不能选择`)
    else tellUnnamed(typed.value, refused.value!)
  }
  function choose(one: One) {
    typed.value = ''
    return take(one)
  }

  function settle() {
    const found = !isOpen.value && typed.value && search()
    if (!found) return
    const meant = namedBy(typed.value, found, labelOf)
    if (meant && !meant.isDisabled) return void choose(meant)
    const isTold = refused.value !== undefined
    refused.value = meant ? [meant] : found
    if (!isTold) tell()
  }
  watch(() => !isOpen.value && typed.value && search(), settle, { flush: 'post' })
  watch(
    isOpen,
    () => {
      isComing.value = !isOpen.value
      settle()
      if (isOpen.value && refused.value && input().value === typed.value) input().select()
    },
    { flush: 'sync' },
  )
  // after the kit, which forgets it with its list
  watchPostEffect(() => isOpen.value || show(typed.value))

  /**
   * The first that is found, or what has the whole name. Of several choices, the next name takes the place of this one, and an
   * Enter that adds none ends them.
   */
  function chooseByKey() {
    const text = typed.value
    const found = search()
    if (!found) return
    const first = text ? (namedBy(text, found, labelOf) ?? found.find(({ isDisabled }) => !isDisabled)) : undefined
    const meant = kit.marked?.() ?? first
    const isAdded = meant && !meant.isDisabled && choose(meant)
    if (isAdded && isSeveral()) input().select()
    else isOpen.value = false
  }

  const early = { capture: true } // before the kit
  useEventListener(field, 'input', () => {
    typed.value = input().value.trim()
    isOpen.value = true // the kit's tree waits for the end of an input method
  })
  useEventListener(
    parts,
    'click',
    ({ target }) => {
      if ((target as Element).closest(picks)) typed.value = ''
    },
    early,
  )
  useEventListener(
    parts,
    'blur',
    ({ relatedTarget }) => {
      if (!parts.value.some((part) => part.contains(relatedTarget as Node | null))) isOpen.value = false
    },
    early,
  )
  // what is typed takes the place of the name that stands there
  useEventListener(field, ['beforeinput', 'compositionstart'], (event) => {
    if (!(event as InputEvent).isComposing && !(isOpen.value && typed.value)) input().select()
  })
  // with Tab, before the field is left: the kit's input would take the text back
  useEventListener(field, 'change', (event) => typed.value && event.stopPropagation(), early)
  useEventListener(
    field,
    'keydown',
    (event) => {
      const { key } = event
      // before the browser looks for the next field, which may be there only with this choice
      if (key === 'Tab') isOpen.value = false
      if (key === 'Escape') {
        if (!isOpen.value && typed.value) event.stopPropagation() // a dialog around it stays open
        typed.value = ''
      }
      if (key !== 'Enter') return
      event.preventDefault() // it sends no form
      if (!isOpen.value) return
      event.stopPropagation()
      chooseByKey()
    },
    early,
  )
  watchPostEffect(() => field.value && input().setAttribute('aria-invalid', String(refused.value !== undefined)))

  // another value has come from elsewhere; a proposal for an empty field takes the place of nothing that may still be found
  watch(
    () => String(kit.chosen() || ''), // of a list that is made anew with each drawing, too
    (_, before) => {
      if (!isOpen.value && (before || refused.value)) typed.value = ''
    },
  )
  watch(useFormDisabled(), (isDisabled) => {
    if (isDisabled && refused.value) typed.value = ''
  })

  const form = holdForm(
    () => typed.value !== '',
    async () => {
      isOpen.value = false
      await until(() => !typed.value || refused.value !== undefined).toBe(true)
      if (typed.value) tell()
      return !typed.value
    },
  )
  useEventListener(form, 'reset', () => (typed.value = ''))
  return refused
}
