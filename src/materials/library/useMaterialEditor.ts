import { contentAudits, useContent } from '@/common/content'
import { cleanHtml } from '@/core/blocks'
import { mapData } from '@/core/request'
import { labelTypes } from '../labels/labels.api'
import { useLabelLevels } from '../labels/useLabelLevels'
import { loadMaterial, saveMaterial, type MaterialDetail, type MaterialForm, type MaterialRow } from './material.api'
import type { MaterialKind, Place } from './materialKinds'

const blank = (): MaterialForm => ({
  id: '',
  content: '',
  summary: '',
  coverUrl: '',
  thumbnailUrl: '',
  description: '',
  sourcesDetail: '',
  imgUrlList: [],
  labels: [],
  isSync: '',
  link: '',
})

const names = {
  content: '内容',
  summary: '内容摘要',
  coverUrl: '文章封面',
  description: '正文',
  sourcesDetail: '详细来源',
  imgUrlList: '图片',
  labels: '标签',
  auditStatus: '审核状态',
}

type Options = Parameters<typeof useContent<MaterialRow, MaterialForm>>[0]

/** A list of materials of one kind with its editor, and the labels to choose from while that is open. */
export function useMaterialEditor(
  kind: MaterialKind,
  place: Place,
  options: Pick<Options, 'list' | 'mayEdit' | 'mayView' | 'remove'>,
) {
  const formOf = (material: MaterialDetail): MaterialForm => ({
    ...blank(),
    id: material.id,
    content: material.content,
    summary: material.summary ?? '',
    coverUrl: material.coverUrl ?? '',
    thumbnailUrl: material.thumbnailUrl ?? '',
    // what passes is what the auditor has seen
    description: place === 'audit' ? cleanHtml(material.description ?? '') : (material.description ?? ''),
    sourcesDetail: material.sourcesDetail ?? '',
    imgUrlList: material.imgUrlList ?? [],
    labels: material.tSorvaneLabelVOs ?? [],
    auditStatus: material.auditStatus,
  })

  const materials = useContent<MaterialRow, MaterialForm>({
    ...options,
    what: kind.what,
    form: {
      blank,
      load: async ({ id }) => mapData(await loadMaterial(kind, place, id), formOf),
      rules: kind.rules[place],
      labels: names,
      texts: { auditStatus: contentAudits.text },
      idOf: ({ id, labelId }) => labelId ?? id,
      judges: place === 'audit',
      save: (form) => saveMaterial(kind, place, form, shownLabels(form)),
      saved: () => kind.restarts && place === 'library' && options.list.reset(),
    },
  })

  const labels = useLabelLevels({
    type: () => labelTypes.codes.store,
    service: kind.service[place],
    when: () => materials.dialog.visible,
    longestName: place === 'library' ? 6 : undefined,
  })
  function shownLabels({ labels: chosen }: MaterialForm) {
    const [first] = labels.levels
    return first!.list.rows.map((label) => ({
      ...label,
      isAdd: !chosen.some(({ labelId }) => labelId === label.labelId),
      isClose: !first!.isCurrent(label),
    }))
  }

  return { materials, labels }
}
