/** A field with buttons of its own is entered by its text; a day is chosen: its calendar would open over the form. */
const typed = 'input:not([type=file], [type=hidden]), textarea'
const aside = '.el-date-editor, .el-pagination, .el-upload, .data-grid, [inert]'

function isEmpty(field: HTMLInputElement) {
  if (field.type === 'radio' || field.type === 'checkbox') {
    return !field.closest('[role$=group], .el-form-item')?.querySelector(':checked')
  }
  const select = field.closest('.el-select')
  return select ? select.querySelector('.el-select__placeholder.is-transparent') !== null : field.value === ''
}

/**
 * Whoever opens a form wants to fill it in: it begins in the first field that has to be filled and isn't, be it a choice,
 * or else in the first one to type in. False while there is none.
 */
export function focusFirstField(within: HTMLElement) {
  if (within.contains(document.activeElement) && document.activeElement?.matches('input, textarea, button')) return true
  const fields = [...within.querySelectorAll<HTMLInputElement>(typed)].filter(
    (field) => !field.disabled && !field.closest(aside),
  )
  const isTyped = ({ type, readOnly }: HTMLInputElement) => !readOnly && !['radio', 'checkbox'].includes(type)
  const first = fields.find((field) => field.closest('.is-required') && isEmpty(field)) ?? fields.find(isTyped)
  first?.focus()
  return first !== undefined
}
