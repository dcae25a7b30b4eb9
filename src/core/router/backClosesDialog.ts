const isOpen = (overlay: HTMLElement) =>
  overlay.style.display !== 'none' && !overlay.className.includes('-leave-') && overlay.querySelector('[role=dialog]')

/** A dialog, drawer or question. */
export const isDialogOpen = () => [...document.querySelectorAll<HTMLElement>('.el-overlay')].some(isOpen)

/** The router numbers the entries of the browser's history. An address that was typed has no number yet. */
const placeOf = (state: unknown) => (state as { position?: number } | null)?.position

/**
 * "Back" closes the dialog that is open, as Esc does, and leaves the screen only without one. Call it before the router is
 * made: it has to hear of the way back first, and the router hears nothing of one that only closed a dialog. What it
 * returns has to run after every navigation.
 */
export function backClosesDialog() {
  let shown = placeOf(history.state)
  let isReturning = false

  window.addEventListener('popstate', (event) => {
    const place = placeOf(event.state)
    const isElsewhere = place !== undefined && shown !== undefined && place !== shown
    if (!isReturning && !(isElsewhere && isDialogOpen())) {
      shown = place
      return
    }
    event.stopImmediatePropagation()
    isReturning = isElsewhere
    if (isElsewhere) history.go(shown! - place)
    else document.dispatchEvent(new KeyboardEvent('keydown', { code: 'Escape', key: 'Escape' }))
  })
  return () => void (shown = placeOf(history.state))
}
