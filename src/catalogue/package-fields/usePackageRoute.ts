import { useRoute } from 'vue-router'

/** What an editor is opened for: the route names the package "5" to edit it, "5&status=1" to copy it. */
export function usePackageRoute() {
  const [id, copying] = String(useRoute().params.id ?? '').split('&')
  const editId = id ? Number(id) : undefined
  const isCopy = copying?.split('=')[1] === '1'
  return { editId, isCopy, title: isCopy ? '复制套系' : editId ? '编辑套系' : '创建套系' }
}
