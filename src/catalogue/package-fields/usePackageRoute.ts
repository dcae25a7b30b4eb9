import { useRoute } from 'vue-router'
import { idFrom } from '@/core/helpers/numbers'

/** What an editor is opened for: the route names the package "5" to edit it, "5&status=1" to copy it. */
export function usePackageRoute() {
  const [id, copying] = String(useRoute().params.id ?? '').split('&')
  const editId = id ? idFrom(id) : undefined
  const isCopy = copying?.split('=')[1] === '1'
  if (isCopy) return { editId, isCopy, title: '复制套系' }
  return { editId, isCopy, title: editId ? '编辑套系' : '创建套系' }
}
