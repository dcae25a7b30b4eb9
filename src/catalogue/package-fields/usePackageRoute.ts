import { onBeforeRouteLeave, useRoute } from 'vue-router'
import { ask } from '@/core/feedback'

/** What an editor is opened for: the route names the package "5" to edit it, "5&status=1" to copy it. */
export function usePackageRoute(isChanged: () => boolean) {
  const [id, copying] = String(useRoute().params.id ?? '').split('&')
  const editId = id ? Number(id) : undefined
  const isCopy = copying?.split('=')[1] === '1'

  // what is typed into a new package is kept as its draft
  onBeforeRouteLeave((to) => {
    const losesWork = editId !== undefined && isChanged() && to.matched[0]?.name === 'main'
    return !losesWork || ask('修改尚未保存, 确定离开?')
  })
  return { editId, isCopy, title: isCopy ? '复制套系' : editId ? '编辑套系' : '创建套系' }
}
