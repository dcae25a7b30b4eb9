import { ElMessage, ElMessageBox, type MessageOptions } from 'element-plus'

type ToastOptions = Pick<MessageOptions, 'duration' | 'showClose' | 'onClose'>

const show =
  (type: 'success' | 'info' | 'warning' | 'error') =>
  (message: string, options: ToastOptions = {}) => {
    ElMessage.closeAll() // an older one would show again once the newer has gone
    return ElMessage({ message, type, ...options })
  }

/** Short notes at the top of the window; only the newest is visible. */
export const toast = { success: show('success'), info: show('info'), warning: show('warning'), error: show('error') }

interface Question {
  title?: string
  confirm?: string
  cancel?: string
  type?: 'success' | 'info' | 'warning' | 'error'
}

/** A question with two buttons; true when the user confirms. */
export function ask(
  text: string,
  { title = '提示', confirm = '确定', cancel = '取消', type = 'warning' }: Question = {},
): Promise<boolean> {
  return ElMessageBox.confirm(text, title, { confirmButtonText: confirm, cancelButtonText: cancel, type }).then(
    () => true,
    () => false,
  )
}

/** A message that stays until the user has read it. */
export async function tell(text: string) {
  await ElMessageBox.alert(text, '提示', { confirmButtonText: '确定' }).catch(() => 'closed')
}

/** Asks for a short text; `check` gives true or what is wrong with it. Undefined when the user gives up. */
export function askText(text: string, check: (input: string) => true | string): Promise<string | undefined> {
  return ElMessageBox.prompt(text, '提示', {
    confirmButtonText: '确定',
    cancelButtonText: '取消',
    inputValidator: (input) => check(input ?? ''),
  }).then(
    ({ value }) => value,
    () => undefined,
  )
}
