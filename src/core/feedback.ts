import {
  ElButton,
  ElMessage,
  ElMessageBox,
  ElNotification,
  type ElMessageBoxOptions,
  type MessageOptions,
} from 'element-plus'
import { h } from 'vue'
import { openLayer } from './layers'
import { afterTyping, ignoreSecondClick } from './presses'

interface ToastOptions extends Pick<MessageOptions, 'duration' | 'showClose' | 'onClose' | 'offset'> {
  /** The success that follows before anybody has read it says it too. */
  isCarriedOn?: boolean
}

const usualDuration = 3000
const carriedOn = 'carried-on'
let carried = ''
let newest: { text: string; close: () => void } | undefined

const show =
  (type: 'success' | 'info' | 'warning' | 'error') =>
  (text: string, { isCarriedOn, ...options }: ToastOptions = {}) => {
    const isCarrying = type === 'success' && document.querySelector(`.el-message.${carriedOn}`) !== null
    ElMessage.closeAll() // an older one would show again once the newer has gone
    const message = isCarrying ? `${text}。${carried}` : text
    if (isCarriedOn) carried = text
    // time to read, and a way to be rid of it
    const isLong = message.length > 100
    let duration = usualDuration
    if (isLong) duration *= 5
    else if (isCarrying) duration *= 2
    const place = options.offset ? 'placed' : ''
    const shown = ElMessage({
      message,
      type,
      showClose: isLong,
      duration,
      customClass: isCarriedOn ? carriedOn : place,
      ...options,
    })
    newest = { text, close: shown.close }
    return shown
  }

/** For whoever says the same in its own place. */
export function takeBackToast(text: string) {
  if (newest?.text === text) newest.close()
}

/** Short notes at the top of the window; only the newest is visible. */
export const toast = { success: show('success'), info: show('info'), warning: show('warning'), error: show('error') }

interface NoteOptions {
  onClose?: () => void
  /** Where it leads. */
  onClick?: () => void
  type?: 'error' | 'warning' | 'info'
  /** What can be done about it. */
  button?: { text: string; press: () => void }
}

/** What has gone wrong, in a corner of the window beside other such notes, until the user closes it. Returns what closes it. */
export function notify(title: string, text: string, { type = 'error', button, ...options }: NoteOptions = {}) {
  const message = button
    ? h('div', [text, h(ElButton, { link: true, type: 'primary', onClick: button.press }, () => button.text)])
    : text
  return ElNotification({ title, message, type, duration: 0, position: 'bottom-left', ...options }).close
}

interface Question {
  title?: string
  confirm?: string
  /** Empty: no such button, the box is declined by closing it. */
  cancel?: string
  type?: 'success' | 'info' | 'warning' | 'error'
}

/**
 * No click beside a box closes it, and no double click answers it or reaches what lies under it; nor does a key that was
 * typed into a field. Left to itself, the kit takes a box away without an answer when the address changes.
 */
function showBox(kind: 'confirm' | 'alert' | 'prompt', text: string, title: string, options: ElMessageBoxOptions = {}) {
  ignoreSecondClick()
  const usual: ElMessageBoxOptions = {
    confirmButtonText: '确定',
    cancelButtonText: '取消',
    closeOnClickModal: false,
    closeOnHashChange: false,
    customClass: kind === 'alert' ? '' : 'question',
  }
  return afterTyping(() => {
    const layer = openLayer()
    return ElMessageBox[kind](text, title, { ...usual, ...options }).finally(() => {
      layer.end()
      ignoreSecondClick()
    })
  })
}

/** A question with two buttons; true when the user confirms. */
export function ask(
  text: string,
  { title = '提示', confirm = '确定', cancel = '取消', type = 'warning' }: Question = {},
): Promise<boolean> {
  const buttons = { confirmButtonText: confirm, cancelButtonText: cancel, showCancelButton: cancel !== '' }
  return showBox('confirm', text, title, { ...buttons, type }).then(
    () => true,
    () => false,
  )
}

/** A question to which no is an answer too; undefined when the user closes it instead. */
export function askWhether(text: string, { yes = '是', no = '否' } = {}): Promise<boolean | undefined> {
  const buttons = { confirmButtonText: yes, cancelButtonText: no, distinguishCancelAndClose: true }
  return showBox('confirm', text, '提示', { ...buttons, type: 'warning' }).then(
    () => true,
    (way) => (way === 'cancel' ? false : undefined),
  )
}

/** A message that stays until the user has read it. */
export async function tell(text: string, { title = '提示', type }: Pick<Question, 'title' | 'type'> = {}) {
  await showBox('alert', text, title, { type }).catch(() => 'closed')
}

/** Asks for a short text; `check` gives true or what is wrong with it. Undefined when the user gives up. */
export function askText(
  text: string,
  check: (input: string) => true | string,
  { title = '提示' }: Pick<Question, 'title'> = {},
): Promise<string | undefined> {
  return showBox('prompt', text, title, { inputValidator: (input) => check(input ?? '') }).then(
    ({ value }) => value,
    () => undefined,
  )
}

/** A screen's questions end with it, as if the user had closed them. What only has to be read stays. */
export function closeQuestions() {
  for (const button of document.querySelectorAll<HTMLElement>('.question .el-message-box__headerbtn')) button.click()
}
