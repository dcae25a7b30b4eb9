import { ref } from 'vue'
import { ask } from '@/core/feedback'
import type { Home } from './useHome'

interface OpenForm {
  visible: boolean
  isChanged: boolean
  close: () => unknown
}

/** Nothing that was typed or chosen, or is still being uploaded, is left without a question. */
export function useLeaving(forms: readonly OpenForm[], home: Pick<Home, 'mayLeave'>) {
  /** The open form has files that aren't stored yet. */
  const isUploading = ref(false)

  async function mayLeave() {
    for (const form of forms.filter(({ visible }) => visible)) {
      const mayDrop = form.isChanged || !isUploading.value || (await ask('图片尚未上传完, 确定放弃?'))
      if (mayDrop) await form.close()
      if (form.visible) return false
    }
    return home.mayLeave()
  }

  return {
    isUploading,
    /** Does what leads elsewhere, if the user may and wants to leave. */
    leaveFor:
      <Given extends unknown[]>(next: (...given: Given) => unknown) =>
      async (...given: Given) => {
        if (await mayLeave()) await next(...given)
      },
  }
}
