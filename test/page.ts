import { flushPromises } from '@vue/test-utils'
import { vi } from 'vitest'

const isGone = (element: Element) =>
  getComputedStyle(element).display === 'none' || element.closest('[class*="-leave-"]') !== null

/** Presses a button of the confirmation box that is open, waiting for it to open. */
export async function pressInBox(text: string) {
  const button = await vi.waitFor(() => {
    const boxes = [...document.querySelectorAll('.el-overlay')].filter((overlay) => !isGone(overlay))
    const buttons = [...(boxes.at(-1)?.querySelectorAll<HTMLElement>('.el-message-box button') ?? [])]
    const found = buttons.find(({ textContent }) => textContent?.replaceAll(' ', '') === text)
    if (!found) throw new Error(`no button ${text}`)
    return found
  })
  button.click()
  await flushPromises()
}

/** Presses the button with this text; of several, the newest. */
export async function press(text: string, within: ParentNode = document) {
  const button = [...within.querySelectorAll('button')].findLast(({ textContent }) => textContent?.trim() === text)
  button!.click()
  await flushPromises()
}

export const field = (placeholder: string) =>
  document.querySelector<HTMLInputElement>(`input[placeholder="${placeholder}"]`)!

export async function type(placeholder: string, text: string) {
  field(placeholder).value = text
  field(placeholder).dispatchEvent(new Event('input', { bubbles: true }))
  await flushPromises()
}

/** The row of a grid in which this text stands. */
export function rowOf(text: string): Element {
  const row = [...document.querySelectorAll('.vxe-body--row')].find(({ textContent }) => textContent?.includes(text))
  if (!row) throw new Error(`no row ${text}`)
  return row
}

/** Texts of the toasts on the page, newest last. */
export const toasts = () => [...document.querySelectorAll('.el-message')].map(({ textContent }) => textContent)

/** A change of the local store by another window: the value as stored, or null for a removed key. */
export function changeElsewhere(key: string, value: string | null) {
  if (value === null) localStorage.removeItem(key)
  else localStorage.setItem(key, value)
  window.dispatchEvent(new StorageEvent('storage', { key, newValue: value, storageArea: localStorage }))
}
