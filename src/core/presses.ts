/** The button whose click is being handled. */
let pressed: Element | undefined
/** The first click of a series has done something, and other things may lie under the pointer by now. */
let isSeriesOver = false

function swallow(event: Event) {
  event.stopImmediatePropagation()
  event.preventDefault()
}

function guardMouse(event: MouseEvent) {
  if (event.type === 'mousedown' && event.detail <= 1) isSeriesOver = false
  if (isSeriesOver && event.detail > 1) return swallow(event)
  if (event.type !== 'click' || !(event.target instanceof Element)) return
  const button = event.target.closest('button, a, [role=button], [role=menuitem]') ?? undefined
  if (button?.getAttribute('aria-busy') === 'true') return swallow(event)
  pressed = button
  setTimeout(() => {
    if (pressed === button) pressed = undefined
  })
}

/** While an input method composes, Esc and Enter are meant for it: no dialog closes or confirms. */
function guardKeys(event: KeyboardEvent) {
  if (event.isComposing && ['Escape', 'Enter', 'NumpadEnter'].includes(event.code)) event.stopImmediatePropagation()
}

/** Keeps clicks and keys that weren't meant for the page away from it. */
export function guardPresses() {
  for (const type of ['mousedown', 'click', 'dblclick'] as const) window.addEventListener(type, guardMouse, true)
  window.addEventListener('keydown', guardKeys, true)
}

/** If the last click turns out to be the first of a double click, the second goes nowhere. */
export function ignoreSecondClick() {
  isSeriesOver = true
}

/** The button that was just pressed shows as busy and takes no clicks until its work is done. */
export async function whileBusy<T>(work: () => Promise<T>): Promise<T> {
  const button = pressed
  pressed = undefined
  ignoreSecondClick()
  button?.setAttribute('aria-busy', 'true')
  try {
    return await work()
  } finally {
    button?.removeAttribute('aria-busy')
  }
}
