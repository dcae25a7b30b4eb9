import { until } from '@vueuse/core'
import { useFormItem, type FormItemContext } from 'element-plus'
import { onBeforeUnmount, onMounted, ref } from 'vue'
import { useUnsavedWork } from '@/core/unsavedWork'

/**
 * For a field whose files are stored while the user goes on. The form around it waits until they have `arrived` before
 * it is found valid, and isn't when that says no; no way out loses them without a question.
 */
export function useArriving(isArriving: () => boolean, arrived: () => Promise<boolean>) {
  useUnsavedWork(isArriving)
  const { form } = useFormItem()
  const isGone = ref(false)
  const part = {
    async validate() {
      const isWhole = await Promise.race([arrived(), until(isGone).toBe(true)])
      // eslint-disable-next-line typescript/only-throw-error -- the kit collects faults by the names of fields
      if (!isWhole) throw { files: [] }
      return true
    },
    resetField() {},
    clearValidate() {},
  } as Partial<FormItemContext> as FormItemContext

  onMounted(() => form?.addField(part))
  onBeforeUnmount(() => {
    isGone.value = true
    form?.removeField(part)
  })
}
