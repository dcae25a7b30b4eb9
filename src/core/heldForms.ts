import { ElLoading } from 'element-plus'
import type { DirectiveBinding } from 'vue'

const masked = new WeakSet<HTMLElement>()
const hasFields = (element: HTMLElement) => element.querySelector('input, textarea, [contenteditable]') !== null

/** Fields under a mask are being exchanged: they take no keys either. */
function hold(element: HTMLElement, { value, oldValue }: DirectiveBinding) {
  if (Boolean(value) === Boolean(oldValue)) return
  if (!value) {
    masked.delete(element)
    element.inert = false
    return
  }
  masked.add(element)
  // a mask that comes of leaving a field must not keep the focus out of the next one
  setTimeout(() => (element.inert ||= masked.has(element) && hasFields(element)))
}

/** What fades out keeps the focus for a moment, and is no place to go on. */
const fading = '[class*="-leave-"]'
const held = '[inert], :disabled'
const takesKeys = (element: HTMLElement) => !element.closest(`${held}, ${fading}`)
const isNowhere = () => document.activeElement === document.body || document.activeElement?.closest(fading) !== null

/** Where the user was when it ceased to take keys. */
let left: HTMLElement | undefined

/**
 * The browser takes the focus away from what is inert or disabled, and keys would go nowhere for good. Whoever was in it goes
 * on there afterwards, also when a question came up meanwhile.
 */
function leave({ target }: FocusEvent) {
  if (target instanceof HTMLElement && target.closest(held) && !target.closest(fading)) left = target
}

/** The kit opens a calendar for whoever comes to its field: over the form, for somebody who only goes on there. */
export function goOnIn(field: HTMLElement) {
  field.focus({ preventScroll: true })
  if (field.matches('.el-date-editor input')) field.dispatchEvent(new KeyboardEvent('keydown', { code: 'Escape' }))
}

function comeBack() {
  if (!left || !takesKeys(left)) return
  if (isNowhere()) goOnIn(left)
  left = undefined
}

const returning = new MutationObserver(comeBack)

/** From nowhere, Tab would lead out of a dialog to what lies under it. */
function stay(event: KeyboardEvent) {
  const isHeld = left?.isConnected && left.closest('[inert], .is-loading')
  if (event.code === 'Tab' && isHeld && isNowhere()) event.preventDefault()
}

/** Forms take no keys while they are loaded or saved. The frames of `blocks` say so by `inert`, as do masks. */
export function guardHeldForms() {
  Object.assign(ElLoading.directive, { created: hold, beforeUpdate: hold })
  window.addEventListener('focusout', leave)
  window.addEventListener('keydown', stay)
  returning.observe(document.body, { subtree: true, attributeFilter: ['inert', 'disabled'] })
}
