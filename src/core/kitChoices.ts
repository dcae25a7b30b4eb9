import { refAutoReset, until } from '@vueuse/core'
import { ElCascader as KitTree, ElSelect as KitSelect } from 'element-plus'
import { computed, proxyRefs, toRefs, watch, type Ref, type SetupContext } from 'vue'
import { holdSaves } from './blocks/useArriving'
import { omit } from './helpers/omit'

interface KitOption {
  value: unknown
  currentLabel: string | number
  visible: boolean
  /** By itself; of a closed list the kit knows nothing else. */
  disabled?: boolean
  /** By itself or by its group. */
  isDisabled: boolean
  itemSelected: boolean
}

/** What is used here of the kit's own state. */
interface KitSelectState {
  states: { inputValue: string; previousQuery: string | null; hoveringIndex: number }
  optionsArray: Ref<KitOption[]>
  handleOptionSelect(option: KitOption): void
  handleKeydown(event: KeyboardEvent): void
}
interface KitSelectProps {
  remote: boolean
  loading: boolean
  multiple: boolean
  filterable: boolean
  filterMethod?: (text: string) => void
  modelValue?: unknown
  options?: { value?: unknown; label?: string | number; disabled?: boolean }[]
}
type Setup = (props: object, context: SetupContext) => KitSelectState

/** The one choice that a text names, by its whole label or a part of it. */
const namedBy = (text: string, found: KitOption[]) =>
  [found.filter(({ currentLabel }) => String(currentLabel) === text.trim()), found].find((all) => all.length === 1)?.[0]

/** Of more choices than these, as the operator's stores are, those are drawn that fit the typed text; nobody reads them all. */
const mostDrawn = 100

/**
 * Templates get their `el-select` and `el-cascader` from here (`vite.config.ts`): part of a name and Enter chooses it, and so
 * does Tab where that names one choice alone.
 */
export const ElSelect = {
  ...KitSelect,
  props: {
    ...omit(KitSelect.props, 'filterable'), // which comes after `multiple`, on which it depends
    filterable: { type: Boolean, default: ({ multiple }: { multiple?: boolean }) => !multiple },
  },
  setup(props: KitSelectProps, context: SetupContext) {
    // A list that is only looked at begins at what is chosen: another Enter must not change that.
    const defaultFirstOption = computed((): boolean => select.states.inputValue !== '')
    const isLong = () =>
      props.filterable && !props.remote && !props.filterMethod && (props.options?.length ?? 0) > mostDrawn
    const filterMethod = computed(() => (isLong() ? () => {} : props.filterMethod))
    const given = proxyRefs({ ...toRefs(props), defaultFirstOption, filterMethod })
    const select = (KitSelect.setup as unknown as Setup)(given, context)
    const { states, optionsArray } = select

    /** Typed before there was anything to choose from. The form may be another record's by the time of a very late list. */
    const early = refAutoReset<string | undefined>(undefined, 3000)
    watch(
      () => props.modelValue,
      () => (early.value = undefined),
    )
    holdSaves(
      () => Boolean(early.value),
      () => until(() => !early.value).toBe(true),
    )
    const options = computed(() => {
      if (!isLong()) return props.options
      const text = (early.value ?? states.inputValue).toLowerCase()
      const found = props.options!.filter(({ label }) => String(label).toLowerCase().includes(text))
      const chosen = new Set([props.modelValue].flat())
      const drawn = found.filter(({ value }, place) => place < mostDrawn || chosen.has(value))
      const rest = found.length - drawn.length
      return rest ? [...drawn, { value: 'rest', label: `还有${rest}项，请输入名称查找`, disabled: true }] : drawn
    })

    /** Until the list has come, there is nothing but the present choice in it. */
    const hasCome = (choices: { value?: unknown }[]) => choices.some(({ value }) => value !== props.modelValue)
    function takeEarly(choices: KitOption[]) {
      const text = early.value
      if (!text || !hasCome(props.options ?? choices)) return
      early.value = undefined
      const isNamed = ({ currentLabel }: KitOption) => String(currentLabel).toLowerCase().includes(text.toLowerCase())
      const found = choices.filter((choice) => !choice.disabled && isNamed(choice))
      const meant = namedBy(text, found)
      if (!meant) return
      context.emit('update:modelValue', meant.value)
      context.emit('change', meant.value)
    }
    watch([optionsArray, options], ([choices]) => takeEarly(choices), { flush: 'post' })

    function handleKeydown(event: KeyboardEvent) {
      if (states.inputValue === '' || !['Enter', 'Tab'].includes(event.key)) return select.handleKeydown(event)
      // what a service still looks for isn't among the choices of before
      const isWaiting = props.remote && (props.loading || states.previousQuery !== states.inputValue)
      const found = isWaiting ? [] : optionsArray.value.filter(({ visible, isDisabled }) => visible && !isDisabled)
      if (event.key === 'Tab') {
        const meant = namedBy(states.inputValue, found)
        if (meant && !meant.itemSelected) select.handleOptionSelect(meant)
        if (!meant && !hasCome(optionsArray.value) && !props.multiple && !props.remote)
          early.value = states.inputValue.trim()
      } else if (found.length) {
        // the kit marks the first that is found, though another one has the whole name, or none after a mistyped key
        const hovered = optionsArray.value[states.hoveringIndex]!
        if (hovered === found[0] || !found.includes(hovered))
          states.hoveringIndex = optionsArray.value.indexOf(namedBy(states.inputValue, found) ?? found[0]!)
        select.handleKeydown(event)
        // the next name takes the place of this one
        if (props.multiple) (event.target as HTMLInputElement).select()
      } else event.preventDefault()
    }
    return { ...select, options, handleKeydown }
  },
}

/** A tree is searched at once, so that Enter finds its choices (`treeKeys.ts`); one for several only where that is asked for. */
export const ElCascader = {
  ...KitTree,
  props: {
    ...KitTree.props,
    debounce: { type: Number, default: 0 },
    filterable: { type: Boolean, default: ({ props }: { props?: { multiple?: boolean } }) => !props?.multiple },
  },
  setup(props: { options: unknown[] }, context: SetupContext) {
    /** What is typed before the tree has come is looked for when it comes, if it still stands there. */
    async function beforeFilter(text: string) {
      await until(() => props.options.length > 0).toBe(true, { flush: 'post' })
      if ((document.activeElement as HTMLInputElement | null)?.value !== text) throw new Error('Nobody waits for it')
    }
    return (KitTree.setup as unknown as Setup)(proxyRefs({ ...toRefs(props), beforeFilter }), context)
  },
}
