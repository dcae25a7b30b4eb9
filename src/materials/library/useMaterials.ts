import { reactive, watch } from 'vue'
import { isContentTeam } from '@/common/roles'
import { signedInUser } from '@/common/session'
import { useList, usePagedList } from '@/core/blocks'
import { can } from '@/core/session'
import { loadLabelTree } from '../labels/labels.api'
import { deleteMaterial, loadMaterials, type MaterialQuery, type MaterialRow } from './material.api'
import type { MaterialKind } from './materialKinds'
import { useMaterialEditor } from './useMaterialEditor'

export function useMaterials(kind: MaterialKind) {
  const mayAudit = can('_material_audit') || isContentTeam()
  const isOwn = ({ storeId }: MaterialRow) => (storeId ?? signedInUser().storeId) === signedInUser().storeId

  const tree = useList(() => loadLabelTree(kind.service.library))
  const list = usePagedList({
    load: (query) => loadMaterials(kind, query),
    defaults: (): MaterialQuery => ({ content: '', labelId: '' }),
  })

  const { materials, labels } = useMaterialEditor(kind, 'library', {
    list,
    mayEdit: isOwn,
    mayView: true,
    remove: { send: ({ id }) => deleteMaterial(kind, id), shown: isOwn },
  })

  // labels may have been added in the form
  watch(
    () => materials.dialog.visible,
    (isOpen) => isOpen || tree.refresh(),
  )

  return reactive({
    list,
    tree,
    materials,
    labels,
    mayAudit,
    /** A search is one of the whole library. */
    search() {
      list.query.labelId = ''
      return list.search()
    },
    /** All that bear a label, whatever was searched for. */
    showLabelled(labelId: number) {
      Object.assign(list.query, { content: '', labelId })
      return list.changePage(1)
    },
  })
}
