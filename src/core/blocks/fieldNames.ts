import type { FormInstance } from 'element-plus'

const typed =
  ':is(input:not([readonly], [role=combobox], [type=radio], [type=checkbox], [type=file]), textarea, [contenteditable])'

/** What the fields of a form are called on the screen, by their `prop`, and which of them are chosen rather than typed. */
export function namesIn(form: FormInstance | undefined) {
  const fields = form?.fields ?? []
  return {
    labels: Object.fromEntries(
      fields.map(({ propString, label }) => [propString, label?.replace(/[\s：:]/g, '') ?? '']),
    ),
    chosen: fields.filter(({ $el }) => !$el?.querySelector(typed)).map(({ propString }) => propString),
  }
}
