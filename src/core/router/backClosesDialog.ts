const isOpen = (overlay: HTMLElement) =>
  overlay.style.display !== 'none' && !overlay.className.includes('-leave-') && overlay.querySelector('[role=dialog]')

/** A dialog, drawer or question. */
export const isDialogOpen = () => [...document.querySelectorAll<HTMLElement>('.el-overlay')].some(isOpen)

/**
 * A guard by which "back" closes the dialog that is open, as Esc does, and leaves the screen only without one. Make it
 * before the router: it has to hear of the way back first.
 */
export function backClosesDialog() {
  let isGoingBack = false
  // an address that was typed has no state yet
  window.addEventListener('popstate', ({ state }) => (isGoingBack = state !== null))

  return () => {
    const wasBack = isGoingBack
    isGoingBack = false
    if (!wasBack || !isDialogOpen()) return true
    document.dispatchEvent(new KeyboardEvent('keydown', { code: 'Escape', key: 'Escape' }))
    return false
  }
}
