import type { FormInstance } from 'element-plus'
import { ref } from 'vue'

/** The form on the page, for a state that is made apart from it: `<el-form :ref="dialog.hold">`. */
export function useFormControl() {
  const control = ref<FormInstance>()
  function hold(form: unknown) {
    control.value = (form as FormInstance | null) ?? undefined
  }
  return { control, hold }
}

/** For a form's `@input`: a field that is being corrected isn't marked as wrong; it is looked at again when it is left. */
export function unmark(control: FormInstance | null | undefined, { target }: Event) {
  control?.fields.find(({ $el }) => $el?.contains(target as Node))?.clearValidate()
}
