import { ElLoading } from 'element-plus'
import type { DirectiveBinding } from 'vue'

/** What lies under a mask is being exchanged: it takes no keys either. */
function hold(element: HTMLElement, { value, oldValue }: DirectiveBinding) {
  if (Boolean(value) !== Boolean(oldValue)) element.inert = Boolean(value)
}

/** Nor does a dialog that fades out. */
const takesKeys = (element: HTMLElement) =>
  !element.closest('[inert], [class*="-leave-"]') && !element.matches(':disabled')

/**
 * The browser takes the focus away from what is inert or disabled, and keys would go nowhere for good. Whoever was in it goes
 * on there afterwards.
 */
function comeBack({ target, relatedTarget }: FocusEvent) {
  if (relatedTarget || !(target instanceof HTMLElement) || takesKeys(target)) return
  const waiting = new MutationObserver(() => {
    const isStillMeant = document.activeElement === document.body && target.isConnected
    if (isStillMeant && !takesKeys(target)) return
    waiting.disconnect()
    if (isStillMeant) target.focus({ preventScroll: true })
  })
  waiting.observe(document.body, { subtree: true, attributeFilter: ['inert', 'disabled'] })
}

/** Forms take no keys while they are loaded or saved. The frames of `blocks` say so by `inert`, as do masks. */
export function guardHeldForms() {
  Object.assign(ElLoading.directive, { created: hold, beforeUpdate: hold })
  window.addEventListener('focusout', comeBack)
}
