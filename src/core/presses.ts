import { ElButton, ElLoading } from 'element-plus'
import { h } from 'vue'
import { onNextUser } from './nextUser'

/** The button whose click is being handled. */
let pressed: Element | undefined
/** The first click of a series has done something, and other things may lie under the pointer by now. */
let isSeriesOver = false

function swallow(event: Event) {
  event.stopImmediatePropagation()
  event.preventDefault()
}

/** What gives up each look-up that covers the page. */
const looks = new Set<() => void>()
/** What says that it takes long, and ends the wait, can be pressed. */
const isCovered = ({ target }: Event) =>
  looks.size > 0 && !(target instanceof Element && target.closest('.look-up, .el-notification'))

function guardMouse(event: MouseEvent) {
  if (isCovered(event)) return swallow(event)
  if (event.type === 'mousedown') noteTyping(event)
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

/** Between two keys of somebody who is typing, in ms. */
const pause = 800
/** When the user was last busy with a text; never, once they have ended it. */
let lastTyped = -Infinity
/** The next key may still be meant for that text. */
let isAmidText = false
let keysCountFrom = 0
/** Two presses of a key within this time are one, in ms. */
const doublePress = 400
let lastPressed = -Infinity
onNextUser(() => {
  lastTyped = lastPressed = -Infinity
  isAmidText = false
  keysCountFrom = 0
})

const textFields = 'input:not([type=checkbox], [type=radio]), textarea, [contenteditable=true]'
const isIn = ({ target }: Event, place: string) => target instanceof Element && target.closest(place) !== null
function noteTyping(event: Event, isOver = false) {
  const isInText = !isOver && isIn(event, textFields)
  lastTyped = isInText ? performance.now() : -Infinity
  isAmidText = isInText && (event as KeyboardEvent).code !== 'Tab'
}

/** Where the last key went down. */
let struck: EventTarget | null = null
/** What it has opened has the focus by now: the same press, held or not, neither answers that nor saves its form. */
function guardEnter(event: KeyboardEvent) {
  if (event.key === 'Enter' && event.target !== struck) swallow(event)
}

function guardKeys(event: KeyboardEvent) {
  if (!event.repeat) struck = event.target
  // the browser's own would save the page as a file: it comes through while a form takes no keys
  if (event.ctrlKey && event.code === 'KeyS') event.preventDefault()
  const isEnd = ['Escape', 'Enter', 'NumpadEnter'].includes(event.code)
  if (isCovered(event)) {
    if (event.code === 'Escape') for (const giveUp of looks) giveUp()
    if (!isEnd) [lastTyped, isAmidText] = [performance.now(), true] // what comes of the look waits, too
    return swallow(event)
  }
  // a held key presses a button once
  if (event.repeat && isEnd && isIn(event, 'button')) return swallow(event)
  // whoever types on answers nothing, nor by the Space after the word
  const isLetter =
    !event.ctrlKey && /^(Key|Digit)/.test(event.code) && isIn(event, '.el-message-box') && !isIn(event, textFields)
  if (performance.now() < keysCountFrom || isLetter) {
    keysCountFrom = performance.now() + pause
    return swallow(event)
  }
  if (['Enter', 'NumpadEnter', 'Space'].includes(event.code)) {
    const isSecond = event.timeStamp - lastPressed < doublePress
    lastPressed = event.timeStamp
    if (isSecond && isIn(event, '.el-message-box button')) return swallow(event) // the first has opened it
  }
  noteTyping(event, event.ctrlKey || (isEnd && !event.isComposing))
  if (!event.isComposing) return
  // while an input method composes, these are meant for it: no dialog closes or confirms
  if (isEnd) event.stopImmediatePropagation()
  lastTyped += 4 * pause // the word has to be found among those that it offers
}

/** Opens what takes the keyboard as soon as nobody is typing. Keys that come too soon to be meant for it go nowhere. */
export async function afterTyping<T>(open: () => Promise<T>): Promise<T> {
  while (performance.now() - lastTyped < pause) await new Promise((resolve) => setTimeout(resolve, 50))
  if (isAmidText) keysCountFrom = performance.now() + pause
  return open().finally(() => (keysCountFrom = 0))
}

/** Keeps clicks and keys that weren't meant for the page away from it. */
export function guardPresses() {
  for (const type of ['pointerdown', 'mousedown', 'click', 'dblclick', 'contextmenu'] as const)
    window.addEventListener(type, guardMouse, true)
  window.addEventListener('keydown', guardKeys, true)
  for (const type of ['keydown', 'keypress'] as const) window.addEventListener(type, guardEnter, true)
  window.addEventListener('compositionend', noteTyping, true)
}

/** If the last click turns out to be the first of a double click, the second goes nowhere. */
export function ignoreSecondClick() {
  isSeriesOver = true
}

/** What the user isn't quick enough to notice needs no sign. */
const noticed = 500

/**
 * Nothing on the page can be pressed, nor by a key, until the work is done: for looks that a question depends on. Gives
 * undefined to whoever doesn't wait for it.
 */
export async function behindCover<T>(work: () => Promise<T>): Promise<T | undefined> {
  let giveUp!: () => void
  const given = new Promise<undefined>((resolve) => (giveUp = () => resolve(undefined)))
  looks.add(giveUp)
  let mask: ReturnType<typeof ElLoading.service> | undefined
  const button = h(ElButton, { link: true, type: 'primary', onClick: giveUp }, () => '停止等待（Esc）')
  const timer = setTimeout(
    () => (mask = ElLoading.service({ text: h('div', ['正在查询，请稍候…', button]), customClass: 'look-up' })),
    noticed,
  )
  try {
    return await Promise.race([work(), given])
  } finally {
    looks.delete(giveUp)
    clearTimeout(timer)
    mask?.close()
  }
}

/** What the button saves: what is typed in it meanwhile would be lost, or go out unseen. */
function formOf(button?: Element) {
  if (!button?.matches('[type=submit], .el-button--primary:not(.is-link)')) return undefined
  return button.closest<HTMLElement>('form, .frame-content, .plain-dialog, .form-page')
}

/**
 * The button that was just pressed shows as busy and takes no clicks until its work is done. If it saves a form, that takes
 * no keys either.
 */
export async function whileBusy<T>(work: () => Promise<T>): Promise<T> {
  const button = pressed
  const form = formOf(button)
  pressed = undefined
  ignoreSecondClick()
  button?.setAttribute('aria-busy', 'true')
  if (form) form.inert = true
  try {
    return await work()
  } finally {
    button?.removeAttribute('aria-busy')
    if (form) form.inert = false
  }
}
