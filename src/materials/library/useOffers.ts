import { computed } from 'vue'
import { auditActions, contentAudits } from '@/common/content'
import { useList, usePagedList } from '@/core/blocks'
import { loadLabelTree } from '../labels/labels.api'
import { loadOffers, rejectMaterial, type AuditQuery, type MaterialRow } from './material.api'
import type { MaterialKind } from './materialKinds'
import { useMaterialEditor } from './useMaterialEditor'

/** What stores offer to all. Whoever passes it may correct it first. */
export function useOffers(kind: MaterialKind) {
  const tree = useList(() => loadLabelTree(kind.service.audit))
  const list = usePagedList({
    load: (query) => loadOffers(kind, query),
    defaults: (): AuditQuery => ({ labelId: '', auditStatus: contentAudits.codes.waiting }),
  })

  const { materials, labels } = useMaterialEditor(kind, 'audit', { list })

  const [reject, pass] = auditActions<MaterialRow>(list, ({ id }) => rejectMaterial(kind, id))
  const offers = computed(() => ({
    ...materials,
    title: `添加${kind.what}`,
    rowActions: [reject!, { ...pass!, run: (row: MaterialRow) => materials.dialog.edit(row) }],
  }))

  return { list, tree, offers, labels }
}
