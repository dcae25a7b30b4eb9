import { expect, vi } from 'vitest'
import { settled } from './settled'

// What a user does and reads. Of several things with one text the newest in sight is meant: that of an open dialog.
// Every action waits for what it is about to appear, and for the answers to the requests that it causes. What only reads
// the page (`button`, `field`, `rowOf`, `cellsOf`) says at once what isn't there: `expect(() => rowOf('相册')).toThrow()`.

export { settled }

function isShown(element: Element | null): boolean {
  if (!element) return true
  const isGone = (element as HTMLElement).style.display === 'none' || element.matches('[class*="-leave-"]')
  return !isGone && isShown(element.parentElement)
}

const shown = (selector: string, within: ParentNode = document) =>
  [...within.querySelectorAll<HTMLElement>(selector)].filter(isShown)
const textOf = ({ textContent }: Element) => textContent!.trim()
/** 确定 is 确定, and the label 姓名： is 姓名. */
const bare = (text: string | null) => text?.replaceAll(/\s|[:：]\s*$/g, '')

function withText(selector: string, text: string, within: ParentNode = document) {
  const fitting = [...within.querySelectorAll<HTMLElement>(selector)].filter((element) =>
    [element.textContent, element.getAttribute('aria-label')].some((own) => bare(own) === bare(text)),
  )
  return fitting.findLast(isShown)
}

function missing(what: string): never {
  throw new Error(`no ${what} on the page`)
}

/** What opens after a while is waited for; where everything is there, no clock that a test has stopped goes on. */
async function patiently<Found>(find: () => Found): Promise<Found> {
  try {
    return find()
  } catch {
    return vi.waitFor(find)
  }
}

/** For what has no text to be known by. */
export async function click(element: Element | null | undefined) {
  ;((element ?? missing('such element')) as HTMLElement).click()
  await settled()
}

/** The button, tab, menu item, radio button or check box with this text or label. */
export function button(text: string, within: ParentNode = document): HTMLElement {
  const others = '[role=button], [role=tab], [role=menuitem], a, .el-radio, .el-radio-button, .el-checkbox'
  return withText('button', text, within) ?? withText(others, text, within) ?? missing(`button ${text}`)
}

export async function press(text: string, within?: ParentNode) {
  const found = await patiently(() => button(text, within))
  // an entry of a row's menu listens within
  await click(found.querySelector('.mx-context-menu-item') ?? found)
}

/** The pointer comes to rest on the button, as for a menu that opens by itself. */
export const pointAt = (text: string) => button(text).dispatchEvent(new MouseEvent('mouseenter'))

/** The second click goes to what stands there once the first has had its answers. */
export async function doubleClick(find: () => Element) {
  for (const detail of [1, 2]) {
    for (const kind of ['mousedown', 'mouseup', 'click'])
      find().dispatchEvent(new MouseEvent(kind, { detail, bubbles: true }))
    await settled()
  }
}

/** Presses a button of the confirmation box that is open. */
export async function pressInBox(text: string) {
  await click(await patiently(() => withText('.el-message-box button', text) ?? missing(`box with ${text}`)))
}

/** The input with this label or placeholder. */
export function field(label: string, within: ParentNode = document): HTMLInputElement {
  const inputs = [...within.querySelectorAll<HTMLInputElement>('input, textarea')]
  const isMeant = (input: Element) => namesOf(input).some((name) => bare(name) === bare(label))
  return inputs.filter(isMeant).findLast(isShown) ?? missing(`field ${label}`)
}

function namesOf(input: Element) {
  const item = input.closest('.el-form-item, label')
  const isFirst = item?.querySelector('input, textarea') === input
  const caption = item?.matches('label') ? item.firstChild : item?.querySelector('.el-form-item__label')
  return [
    input.getAttribute('aria-label'),
    input.getAttribute('placeholder'),
    input.closest('.el-select')?.querySelector('.el-select__placeholder.is-transparent')?.textContent ?? null,
    (isFirst && caption?.textContent) || null,
  ]
}

/** Types into a field and leaves it; a date is typed as it is shown. */
export async function type(label: string, text: string, within?: ParentNode) {
  const input = await patiently(() => field(label, within))
  input.value = text
  input.dispatchEvent(new Event('input', { bubbles: true }))
  await settled()
  input.dispatchEvent(new Event('change', { bubbles: true }))
  if (input.closest('.el-date-editor')) input.dispatchEvent(new FocusEvent('blur'))
  await settled()
}

async function openSelect(label: string, within?: ParentNode) {
  const input = await patiently(() => field(label, within))
  if (input.getAttribute('aria-expanded') !== 'true') input.click()
  await settled()
  const list = document.getElementById(input.getAttribute('aria-controls') ?? '') ?? missing(`list of ${label}`)
  return [...list.querySelectorAll<HTMLElement>('[role=option]')].filter(({ style }) => style.display !== 'none')
}

/** What a select offers. */
export const optionsOf = async (label: string, within?: ParentNode) => (await openSelect(label, within)).map(textOf)

/** Chooses from a select, or from the radio buttons or check boxes under a label. */
export async function choose(label: string, option: string, within?: ParentNode) {
  const input = await patiently(() => field(label, within))
  if (!input.closest('.el-select')) return press(option, input.closest('.el-form-item')!)
  const options = await openSelect(label, within)
  const wanted = options.find((offered) => bare(offered.textContent) === bare(option))
  ;(wanted ?? missing(`${option} among ${options.map(textOf).join(', ')}`)).click()
  await settled()
}

/** Chooses files in the upload field with this label. */
export async function chooseFiles(label: string, ...files: File[]) {
  const input = await patiently(() => {
    const items = [...(dialog() ?? document).querySelectorAll('.el-form-item')]
    const item = items.find(
      (one) => bare(one.querySelector('.el-form-item__label')?.textContent ?? null) === bare(label),
    )
    return item?.querySelector<HTMLInputElement>('input[type=file]') ?? missing(`upload ${label}`)
  })
  Object.defineProperty(input, 'files', { value: files, configurable: true })
  input.dispatchEvent(new Event('change'))
  await settled()
}

/** Flips the switch with this label, or the one in a row. */
export async function flip(where: string | Element) {
  const inner = typeof where === 'string' ? await patiently(() => field(where)) : where.querySelector('.el-switch')
  await click(inner?.closest('.el-switch'))
}

/** What the forms in sight object to. They say it a moment late: `expect.poll(formErrors)`. */
export const formErrors = () => shown('.el-form-item__error').map(textOf)

/** The dialog or drawer on top, if any is open. */
export const dialog = () => shown('.el-dialog, .el-drawer').at(-1)

/** The row of a grid in which this text stands. */
export function rowOf(text: string): Element {
  const row = [...document.querySelectorAll('.grid-row, .el-table__row')].find(({ textContent }) =>
    textContent?.includes(text),
  )
  if (!row) throw new Error(`no row ${text}`)
  return row
}

/** The texts of the row in which this text stands, by the titles of their columns. */
export function cellsOf(text: string): Record<string, string> {
  const row = rowOf(text)
  const titles = (row.closest('.data-grid, .el-table') ?? row.closest('table'))!.querySelector('thead tr:last-child')!
  return Object.fromEntries([...row.children].map((cell, index) => [textOf(titles.children[index]!), textOf(cell)]))
}

/** Ticks the rows in which these texts stand, or takes their ticks away. */
export async function tick(...texts: string[]) {
  for (const text of texts) {
    const row = await patiently(() => rowOf(text))
    await click(row.querySelector('.tick, [type=checkbox]:not([role=switch])'))
  }
}

/** Chooses an entry of the menu that this opens. */
export async function fromMenu(opener: Element | null | undefined, text: string) {
  await click(opener)
  const entries = () => [...document.querySelectorAll('.mx-context-menu-item')]
  await click(await patiently(() => entries().findLast((entry) => textOf(entry) === text) ?? missing(`entry ${text}`)))
}

/** Texts of the toasts on the page, newest last. */
export const toasts = () => [...document.querySelectorAll('.el-message')].map(({ textContent }) => textContent)

/** A change of the local store by another window: the value as stored, or null for a removed key. */
export function changeElsewhere(key: string, value: string | null) {
  if (value === null) localStorage.removeItem(key)
  else localStorage.setItem(key, value)
  window.dispatchEvent(new StorageEvent('storage', { key, newValue: value, storageArea: localStorage }))
}

/** Waits for a dialog with this text, whose code may still have to load. */
export async function opens(text: string) {
  await expect.poll(() => dialog()?.textContent).toContain(text)
  await settled()
  return dialog()!
}

/** The notices that stay until they are closed. */
export const notices = () =>
  [...document.querySelectorAll<HTMLElement>('.el-notification')]
    .filter((notice) => notice.style.display !== 'none' && !notice.className.includes('-leave-'))
    .map(({ textContent }) => textContent)
    .join('\n')
