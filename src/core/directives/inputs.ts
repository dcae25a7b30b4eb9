import { nextTick, type Directive } from 'vue'

/** The input that a control of the kit wraps, or the element itself. */
const inputOf = (element: HTMLElement) =>
  element instanceof HTMLInputElement ? element : element.querySelector<HTMLInputElement>('input')

function change(input: HTMLInputElement, value: string) {
  input.value = value
  input.dispatchEvent(new Event('input', { bubbles: true, cancelable: true })) // tells the bound model
}

/** Whole numbers that don't start with 0. */
export const Int: Directive<HTMLElement, void> = {
  mounted(element) {
    const input = inputOf(element)
    if (!input) return
    const clean = () => change(input, input.value.replace(input.value.length === 1 ? /[^1-9]/ : /\D/g, ''))
    input.addEventListener('keyup', clean)
    input.addEventListener('blur', clean)
  },
}

/** Cuts a text to a number with at most so many decimals; a number that is still being typed may end with its point. */
export function limitDecimals(text: string, places: number): string {
  if (text.startsWith('.')) return ''
  if (/^0[^.]/.test(text)) return '0'
  const digits = (part: string) => part.replace(/\D/g, '')
  const point = places ? text.indexOf('.') : -1
  const limited =
    point < 0 ? digits(text) : `${digits(text.slice(0, point))}.${digits(text.slice(point)).slice(0, places)}`
  return limited === text ? text : limitDecimals(limited, places)
}

/** Numbers from 0 with no, one or two decimals. */
export const inputLimit: Directive<HTMLElement, 0 | 1 | 2> = {
  mounted(element, { value: places }) {
    const input = inputOf(element)
    if (!input) return
    let composing = false
    const limit = async (shape: (text: string) => string) => {
      await nextTick() // the control may write its own value first
      const limited = shape(input.value)
      if (!composing && limited !== input.value) change(input, limited)
    }
    const limitTyped = () => limit((text) => limitDecimals(text, places))
    input.addEventListener('compositionstart', () => (composing = true))
    input.addEventListener('compositionend', () => {
      composing = false
      void limitTyped()
    })
    input.addEventListener('input', limitTyped)
    input.addEventListener('blur', () => limit((text) => text.replace(/\.$/, '')))
  },
}

async function focusOn(element: HTMLElement) {
  if (element.matches('input, textarea')) return element.focus()
  await nextTick()
  const field = element.querySelector('textarea') ?? element.querySelector('input')
  field?.focus()
}

/** Keeps the focus in a field, also when its surroundings change. */
export const focus: Directive<HTMLElement, void> = { mounted: focusOn, updated: focusOn }

/** Focuses a field once, when it appears. */
export const fo: Directive<HTMLElement, void> = { mounted: (element) => inputOf(element)?.focus() }
