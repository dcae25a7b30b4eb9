import { ref } from 'vue'
import { toast } from '@/core/feedback'

/** The tile without a name that stands before the others until it has one, or is left empty. */
export function useNewFolder(save: (name: string) => Promise<boolean>) {
  const isShown = ref(false)
  return {
    isShown,
    add() {
      if (isShown.value) toast.warning('请先完成上一个文件夹创建')
      isShown.value = true
    },
    async take(name: string) {
      isShown.value = !(await save(name))
      return !isShown.value
    },
  }
}
