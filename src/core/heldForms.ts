import { ElLoading } from 'element-plus'
import type { DirectiveBinding } from 'vue'

/** What lies under a mask is being exchanged: it takes no keys either. */
function hold(element: HTMLElement, { value, oldValue }: DirectiveBinding) {
  if (Boolean(value) !== Boolean(oldValue)) element.inert = Boolean(value)
}

/** Nor does a dialog that fades out. */
const takesKeys = (element: HTMLElement) =>
  !element.closest('[inert], [class*="-leave-"]') && !element.matches(':disabled')
const isNowhere = () => document.activeElement === document.body

/** Where the user was when it ceased to take keys. */
let left: HTMLElement | undefined

/**
 * The browser takes the focus away from what is inert or disabled, and keys would go nowhere for good. Whoever was in it goes
 * on there afterwards.
 */
function leave({ target, relatedTarget }: FocusEvent) {
  if (!relatedTarget && target instanceof HTMLElement && !takesKeys(target)) left = target
}

function comeBack() {
  if (!left || !takesKeys(left)) return
  if (isNowhere()) left.focus({ preventScroll: true })
  left = undefined
}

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
  new MutationObserver(comeBack).observe(document.body, { subtree: true, attributeFilter: ['inert', 'disabled'] })
}
