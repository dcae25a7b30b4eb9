/** A day is chosen: its calendar would open over the form. A paper is read from its top. */
const entered = 'input:not([type=file], [type=hidden]), textarea'
const aside = '.el-date-editor, .el-pagination, .el-upload, .data-grid, .print-content, [inert]'

function isEmpty(field: HTMLInputElement) {
  if (field.type === 'radio' || field.type === 'checkbox') {
    return !field.closest('[role$=group], .el-form-item')?.querySelector(':checked')
  }
  const select = field.closest('.el-select')
  return select ? select.querySelector('.el-select__placeholder.is-transparent') !== null : field.value === ''
}
const isRequired = (field: HTMLInputElement) => field.closest('.is-required') !== null
const isTyped = ({ type, readOnly }: HTMLInputElement) => !readOnly && !['radio', 'checkbox'].includes(type)
const isText = (field: HTMLInputElement) => isTyped(field) && !field.closest('.el-select, .el-cascader')

/** Where a form has begun: whoever is in another field has gone there. */
let begun: HTMLInputElement | undefined

/**
 * Whoever opens a form wants to fill it in. While something has to be filled, it begins in the first empty field: a text, or
 * a choice that has to be made; or else in the first one to type in. Who has gone to another field stays there.
 */
export function focusFirstField(within: HTMLElement) {
  const present = document.activeElement as HTMLElement | null
  if (present !== begun && within.contains(present) && present?.matches('input, textarea, button')) return
  const fields = [...within.querySelectorAll<HTMLInputElement>(entered)].filter(
    (field) => !field.disabled && !field.closest(aside),
  )
  const empty = fields.filter(isEmpty)
  const first = empty.some(isRequired) ? empty.find((field) => isText(field) || isRequired(field)) : undefined
  const next = first ?? fields.find(isText) ?? fields.find(isTyped)
  if (!next) return // under a mask there is none for a while
  begun = next
  next.focus()
  if (next.matches('input')) next.select() // what is typed takes the place of what stands there, as after Tab
}
