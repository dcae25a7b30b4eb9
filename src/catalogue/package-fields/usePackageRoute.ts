import { useRoute, useRouter } from 'vue-router'
import { idFrom } from '@/core/helpers/numbers'

/** What an editor is opened for: the route names the package "5" to edit it, "5&status=1" to copy it. */
export function usePackageRoute() {
  const router = useRouter()
  const { path, params } = useRoute()
  const [id, copying] = String(params.id ?? '').split('&')
  const editId = id ? idFrom(id) : undefined
  const isCopy = copying?.split('=')[1] === '1'
  /** For the list, unless the user has gone on elsewhere while the package was saved. */
  async function leave() {
    if (router.currentRoute.value.path === path) await router.push('/priceManage')
  }
  if (isCopy) return { editId, isCopy, title: '复制套系', leave }
  return { editId, isCopy, title: editId ? '编辑套系' : '创建套系', leave }
}
