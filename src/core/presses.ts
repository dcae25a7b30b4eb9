import { ElLoading } from 'element-plus'

/** The button whose click is being handled. */
let pressed: Element | undefined
/** The first click of a series has done something, and other things may lie under the pointer by now. */
let isSeriesOver = false

function swallow(event: Event) {
  event.stopImmediatePropagation()
  event.preventDefault()
}

/** How much is being looked up. What says that it takes long, and ends the wait, lies over the cover. */
let looks = 0
const isCovered = ({ target }: Event) => looks > 0 && !(target instanceof Element && target.closest('.el-notification'))

function guardMouse(event: MouseEvent) {
  if (isCovered(event)) return swallow(event)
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
  if (isCovered(event)) return swallow(event)
  if (event.isComposing && ['Escape', 'Enter', 'NumpadEnter'].includes(event.code)) event.stopImmediatePropagation()
}

/** Keeps clicks and keys that weren't meant for the page away from it. */
export function guardPresses() {
  for (const type of ['pointerdown', 'mousedown', 'click', 'dblclick', 'contextmenu'] as const)
    window.addEventListener(type, guardMouse, true)
  window.addEventListener('keydown', guardKeys, true)
}

/** If the last click turns out to be the first of a double click, the second goes nowhere. */
export function ignoreSecondClick() {
  isSeriesOver = true
}

/** What the user isn't quick enough to notice needs no sign. */
const noticed = 500

/** Nothing on the page can be pressed, nor by a key, until the work is done: for looks that a question depends on. */
export async function behindCover<T>(work: () => Promise<T>): Promise<T> {
  looks++
  let mask: ReturnType<typeof ElLoading.service> | undefined
  const timer = setTimeout(
    () => (mask = ElLoading.service({ text: '正在查询，请稍候…', background: 'transparent' })),
    noticed,
  )
  try {
    return await work()
  } finally {
    looks--
    clearTimeout(timer)
    mask?.close()
  }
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
