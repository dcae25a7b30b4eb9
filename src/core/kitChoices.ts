import { until } from '@vueuse/core'
import { ElCascader as KitTree, ElSelect as KitSelect } from 'element-plus'
import {
  computed,
  getCurrentInstance,
  onMounted,
  proxyRefs,
  ref,
  shallowRef,
  toRefs,
  watch,
  watchEffect,
  type Ref,
  type SetupContext,
} from 'vue'
import { omit } from './helpers/omit'
import { isFoundBy, labelOf, namedBy, useTyped } from './typedChoice'

interface KitOption {
  value: unknown
  currentLabel: string | number
  visible: boolean
  /** It is a new text. */
  created: boolean
  /** By itself or by its group. */
  isDisabled: boolean
  itemSelected: boolean
}

/** What is used here of the kit's own state. */
interface KitSelectState {
  states: { inputValue: string; hoveringIndex: number }
  optionsArray: Ref<KitOption[]>
  expanded: Ref<boolean>
  selectRef: Ref<HTMLElement | undefined>
  popperRef: Ref<HTMLElement | undefined>
  handleKeydown(event: KeyboardEvent): void
}
interface KitSelectProps {
  remote: boolean
  loading: boolean
  multiple: boolean
  filterable: boolean
  persistent: boolean
  modelValue?: unknown
  options?: { value?: unknown; label?: string | number; disabled?: boolean }[]
}
type Setup<Props, State> = (props: Props, context: SetupContext) => State

/** Of more choices than these, as the operator's stores are, those are drawn that fit the typed text; nobody reads them all. */
const mostDrawn = 100

/**
 * Templates get their `el-select` and `el-cascader` from here (`vite.config.ts`): part of a name and Enter chooses it, and so
 * does leaving the field where that names one choice alone.
 */
export const ElSelect = {
  ...KitSelect,
  props: {
    ...omit(KitSelect.props, 'filterable'), // which comes after `multiple`, on which it depends
    filterable: { type: Boolean, default: ({ multiple }: { multiple?: boolean }) => !multiple },
    debounce: { type: Number, default: 0 },
  },
  setup(props: KitSelectProps, context: SetupContext) {
    // A list that is only looked at begins at what is chosen: another Enter must not change that.
    const defaultFirstOption = computed((): boolean => select.states.inputValue !== '')
    /** The kit would still filter a list that fades out, and not the same one when it opens again meanwhile. */
    const filterMethod = computed(() => (props.remote ? undefined : () => {}))
    /** What was typed may be looked for after the list has closed. */
    const wasOpen = ref(false)
    const persistent = computed(() => props.persistent || wasOpen.value)
    const given = proxyRefs({ ...toRefs(props), defaultFirstOption, filterMethod, persistent })
    const select = (KitSelect.setup as unknown as Setup<object, KitSelectState>)(given, context)
    const { states, optionsArray, expanded, selectRef, popperRef } = select
    watch(expanded, () => (wasOpen.value = true), { once: true, flush: 'sync' })

    const options = computed(() => {
      if (!props.filterable || props.remote || (props.options?.length ?? 0) <= mostDrawn) return props.options
      const found = props.options!.filter(({ label }) => isFoundBy(states.inputValue, label ?? ''))
      const chosen = new Set([props.modelValue].flat())
      const drawn = found.filter(({ value }, place) => place < mostDrawn || chosen.has(value))
      const rest = found.length - drawn.length
      return rest ? [...drawn, { value: 'rest', label: `还有${rest}项，请输入名称查找`, disabled: true }] : drawn
    })

    const isFound = (text: string, { created, currentLabel }: KitOption) =>
      props.remote || created || isFoundBy(text, currentLabel)
    watchEffect(() => {
      if (expanded.value) for (const option of optionsArray.value) option.visible = isFound(states.inputValue, option)
    })
    function find(text: string, isComing = false) {
      // until a list has come, there is nothing but the present choice in it
      const hasCome = !isComing || optionsArray.value.some(({ value }) => value !== props.modelValue)
      if (props.remote ? props.loading : !hasCome) return undefined
      return optionsArray.value.filter((option) => !option.isDisabled && isFound(text, option))
    }

    /** Of several choices: it has found one, and stands there until the next is typed. */
    let spent = ''
    watch(
      () => props.modelValue,
      () => (spent = states.inputValue),
    )
    const giveUp = useTyped<KitOption>({
      parts: () => [selectRef.value, popperRef.value],
      chosen: () => props.modelValue,
      typed: () => (props.multiple && states.inputValue === spent ? '' : states.inputValue),
      close: () => (expanded.value = false),
      show: (text) => (states.inputValue = text),
      find,
      // the kit's own way would bring the user back into the field
      take({ value, itemSelected }) {
        if (itemSelected) return
        const chosen = props.multiple ? [props.modelValue ?? [], value].flat() : value
        context.emit('update:modelValue', chosen)
        context.emit('change', chosen)
      },
    })

    watch(expanded, (isOpen) => isOpen || giveUp(), { flush: 'sync' })

    function handleKeydown(event: KeyboardEvent) {
      const text = states.inputValue
      if (text === '' || event.key !== 'Enter') return select.handleKeydown(event)
      const found = find(text) ?? []
      if (!found.length) return event.preventDefault()
      // another Enter ends the choice, and takes nothing of it away
      if (text === spent && optionsArray.value[states.hoveringIndex]?.itemSelected) {
        expanded.value = false
        return event.preventDefault()
      }
      // the kit marks the first that is found, though another one has the whole name, or none after a mistyped key
      const hovered = optionsArray.value[states.hoveringIndex]!
      if (hovered === found[0] || !found.includes(hovered))
        states.hoveringIndex = optionsArray.value.indexOf(namedBy(text, found, labelOf) ?? found[0]!)
      select.handleKeydown(event)
      // the next name takes the place of this one
      if (props.multiple) (event.target as HTMLInputElement).select()
    }
    return { ...select, options, persistent, handleKeydown }
  },
}

interface KitNode {
  label: string
  checked: boolean
  isDisabled: boolean
  calcText(showAllLevels: boolean, separator: string): string
}
/** What the kit's tree lets others use. */
interface KitTreeState {
  presentText: Ref<string>
  contentRef: Ref<HTMLElement | undefined>
  togglePopperVisible(isOpen: boolean): void
  cascaderPanelRef: Ref<{
    getFlattedNodes(leavesOnly: boolean): KitNode[]
    handleCheckChange(node: KitNode, isChecked: boolean, closes: boolean): void
  }>
}
interface KitTreeProps {
  options: unknown[]
  props: { checkStrictly?: boolean; multiple?: boolean }
  showAllLevels: boolean
  separator: string
  modelValue?: unknown
}

/** A tree is searched at once, so that Enter finds its choices (`treeKeys.ts`); one for several only where that is asked for. */
export const ElCascader = {
  ...KitTree,
  props: {
    ...KitTree.props,
    debounce: { type: Number, default: 0 },
    filterable: { type: Boolean, default: ({ props }: { props?: { multiple?: boolean } }) => !props?.multiple },
  },
  setup(props: KitTreeProps, context: SetupContext) {
    /** What is typed before the tree has come is looked for when it comes, if it still stands there. */
    async function beforeFilter(text: string) {
      await until(() => props.options.length > 0).toBe(true, { flush: 'post' })
      if ((document.activeElement as HTMLInputElement | null)?.value !== text) throw new Error('Nobody waits for it')
    }
    const { attrs, slots, expose } = context
    function emit(event: string, ...details: unknown[]) {
      context.emit(event, ...details)
      if (event !== 'visibleChange') return
      if (!details[0]) giveUp()
      // who comes back to a name that several have chooses among those
      else if (typed() && find(typed())?.length) input().dispatchEvent(new Event('input'))
    }
    const draw = (KitTree.setup as unknown as Setup<object, () => unknown>)(
      proxyRefs({ ...toRefs(props), beforeFilter }),
      { attrs, slots, expose, emit },
    )

    const instance = getCurrentInstance()!
    const kit = instance.exposed as KitTreeState
    const whole = shallowRef<HTMLElement>()
    // the kit's tree begins with an empty text
    onMounted(() => (whole.value = (instance.proxy!.$el as Text).nextElementSibling as HTMLElement))
    /** Where several are chosen, the last one is for typing. */
    const input = () => [...whole.value!.querySelectorAll('input')].at(-1)!
    let spent = ''
    watch(
      () => props.modelValue,
      () => {
        if (props.props.multiple) spent = input().value
      },
    )
    const typed = () => ([kit.presentText.value, spent].includes(input().value) ? '' : input().value)
    function find(text: string, isComing = false) {
      if (isComing && !props.options.length) return undefined
      return kit.cascaderPanelRef.value
        .getFlattedNodes(!props.props.checkStrictly)
        .filter((node) => !node.isDisabled && isFoundBy(text, node.calcText(props.showAllLevels, props.separator)))
        .map((node) => ({ currentLabel: node.label, node }))
    }
    const giveUp = useTyped({
      parts: () => [whole.value, kit.contentRef.value],
      chosen: () => props.modelValue,
      typed,
      close: () => kit.togglePopperVisible(false),
      show: (text) => (input().value = text || kit.presentText.value),
      find,
      take: ({ node }) => node.checked || kit.cascaderPanelRef.value.handleCheckChange(node, true, false),
    })
    return draw
  },
}
