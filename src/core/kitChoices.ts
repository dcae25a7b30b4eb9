import { useMutationObserver } from '@vueuse/core'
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
import { isFoundBy, useTyped } from './typedChoice'

interface Option {
  value?: unknown
  currentLabel: string | number
  /** By itself or by its group. */
  isDisabled: boolean
  /** It is a new text. */
  created?: boolean
}
interface KitOption extends Option {
  visible: boolean
}

/** What is used here of the kit's own state. */
interface KitSelectState {
  states: { inputValue: string; hoveringIndex: number }
  optionsArray: Ref<KitOption[]>
  expanded: Ref<boolean>
  selectRef: Ref<HTMLElement | undefined>
  popperRef: Ref<HTMLElement | undefined>
  getValue(option: object): unknown
  getLabel(option: object): string | number | undefined
  getDisabled(option: object): boolean | undefined
}
interface KitSelectProps {
  remote: boolean
  loading: boolean
  multiple: boolean
  filterable: boolean
  persistent: boolean
  modelValue?: unknown
  options?: object[]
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
    ...KitSelect.props,
    filterable: { type: Boolean, default: true },
    debounce: { type: Number, default: 0 },
  },
  setup(props: KitSelectProps, context: SetupContext) {
    const typed = ref('')
    // A list that is only looked at begins at what is chosen: another Enter must not change that.
    const defaultFirstOption = computed((): boolean => select.states.inputValue !== '')
    /** What was typed may be looked for after the list has closed. */
    const wasOpen = ref(false)
    const persistent = computed(() => props.persistent || wasOpen.value)
    /** The kit would still filter a list that fades out, and not the same one when it opens again meanwhile. */
    const filterMethod = computed(() => (props.remote ? undefined : () => {}))
    const given = proxyRefs({ ...toRefs(props), defaultFirstOption, filterMethod, persistent })
    const select = (KitSelect.setup as unknown as Setup<object, KitSelectState>)(given, context)
    const { states, optionsArray, expanded, selectRef, popperRef } = select
    watch(expanded, () => (wasOpen.value = true), { once: true, flush: 'sync' })
    const chosen = (): unknown[] => [props.modelValue ?? []].flat()

    /** Of a long list, more than are drawn. */
    const choices = computed((): Option[] => {
      const given = props.options?.map((option) => ({
        value: select.getValue(option),
        currentLabel: select.getLabel(option) ?? '',
        isDisabled: Boolean(select.getDisabled(option)),
      }))
      return given ? [...optionsArray.value.filter(({ created }) => created), ...given] : optionsArray.value
    })
    const isFound = (text: string, { created, currentLabel }: Option) =>
      props.remote || created || isFoundBy(text, currentLabel)
    const refused = useTyped<Option>({
      parts: () => [selectRef.value, popperRef.value],
      isOpen: expanded,
      typed,
      chosen: () => props.modelValue,
      isSeveral: () => props.multiple,
      show: (text) => (states.inputValue = text),
      find(text, isComing) {
        // until a list has come, there is nothing but the present choice in it
        const isNew = ({ value, currentLabel }: Option) => !chosen().includes(value) || currentLabel === text
        const hasCome = !isComing || choices.value.some(isNew)
        if (props.remote ? props.loading : !hasCome) return undefined
        return choices.value.filter((option) => isFound(text, option))
      },
      marked() {
        const hovered = optionsArray.value[states.hoveringIndex]
        // the kit marks the first that is found, though another one may have the whole name
        const first = optionsArray.value.find(({ visible, isDisabled }) => visible && !isDisabled)
        return hovered?.visible && !(states.inputValue && hovered === first) ? hovered : undefined
      },
      // the kit's own way would bring the user back into the field
      take({ value }) {
        if (chosen().includes(value)) return false
        const taken = props.multiple ? [...chosen(), value] : value
        context.emit('update:modelValue', taken)
        context.emit('change', taken)
        return true
      },
    })

    /** Whoever comes back to a text that names nothing to choose sees all choices. */
    const query = computed(() =>
      refused.value?.every(({ isDisabled }) => isDisabled) ? '' : typed.value || states.inputValue,
    )
    watchEffect(() => {
      if (expanded.value) for (const option of optionsArray.value) option.visible = isFound(query.value, option)
    })
    const options = computed(() => {
      if (props.remote || (props.options?.length ?? 0) <= mostDrawn) return props.options
      const found = props.options!.filter((option) => isFoundBy(query.value, select.getLabel(option) ?? ''))
      const drawn = found.filter((option, place) => place < mostDrawn || chosen().includes(select.getValue(option)))
      const rest = found.length - drawn.length
      return rest ? [...drawn, { value: 'rest', label: `还有${rest}项，请输入名称查找`, disabled: true }] : drawn
    })
    return { ...select, options, persistent }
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

/** A tree is searched at once, so that Enter finds its choices. */
export const ElCascader = {
  ...KitTree,
  props: {
    ...KitTree.props,
    debounce: { type: Number, default: 0 },
    filterable: { type: Boolean, default: true },
  },
  setup(props: KitTreeProps, context: SetupContext) {
    const typed = ref('')
    const isShown = ref(false)
    const { attrs, slots, expose } = context
    function emit(event: string, ...details: unknown[]) {
      if (event === 'visibleChange') isShown.value = Boolean(details[0])
      context.emit(event, ...details)
    }
    /** Until the tree has come, nothing is missing in it. */
    const beforeFilter = () => props.options.length > 0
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
    function show(text: string) {
      if (whole.value) input().value = text || kit.presentText.value
    }
    function find(text: string, isComing = false) {
      if (!props.options.length && isComing) return undefined
      return kit.cascaderPanelRef.value
        .getFlattedNodes(!props.props.checkStrictly)
        .filter((node) => isFoundBy(text, node.calcText(props.showAllLevels, props.separator)))
        .map((node) => ({ currentLabel: node.label, isDisabled: node.isDisabled, node }))
    }
    const isOpen = computed({ get: () => isShown.value, set: (isWanted) => kit.togglePopperVisible(isWanted) })
    useTyped({
      parts: () => [whole.value, kit.contentRef.value],
      isOpen,
      typed,
      chosen: () => props.modelValue,
      isSeveral: () => Boolean(props.props.multiple),
      show,
      find,
      take({ node }) {
        if (node.checked) return false
        kit.cascaderPanelRef.value.handleCheckChange(node, true, false)
        return true
      },
    })
    // the kit forgets it at each drawing
    useMutationObserver(whole, () => isOpen.value || show(typed.value), {
      attributes: true,
      childList: true,
      subtree: true,
    })
    // The kit searches for what is typed as after an input method: when the tree comes, and for whoever comes back to it.
    watch(
      [isOpen, () => props.options],
      () => {
        if (!isOpen.value || !typed.value || !find(typed.value)?.length) return
        for (const type of ['compositionstart', 'compositionend']) input().dispatchEvent(new Event(type))
      },
      { flush: 'post' },
    )
    return draw
  },
}
