import { computed, reactive, shallowRef, toRefs, type Ref } from 'vue'
import { signedInUser } from '@/common/session'
import { choicesOf, useOptions, type PagedList } from '@/core/blocks'
import { codeColumn, tickColumn, useHeaderFilters, type Chosen, type GridColumn } from '@/core/grid'
import { shownName, sizeText } from './archiveFiles'
import {
  downloadStates,
  exporters,
  exportForms,
  exportStates,
  photoKinds,
  type ExportTask,
  type TaskQuery,
} from './downloads.api'
import type { Scope } from './useArchives'
import type { Downloads } from './useDownloads'

type Extra = 'downloadState' | 'actions'

const kindChoices = photoKinds.map((kind) => ({ label: kind, value: kind }))
const exportChoices = exportStates.options.map(({ label, value }) => ({ label, value: String(value) }))
const downloadChoices = downloadStates.options.filter(({ value }) => value <= downloadStates.codes.done)

/** The server filters by kind, export state and exporter; what has been downloaded is known here only. */
export function useArchiveGrid(list: PagedList<ExportTask, TaskQuery>, scope: Ref<Scope>, downloads?: Downloads) {
  const staff = useOptions(exporters)
  const all: GridColumn<ExportTask, Extra>[] = [
    tickColumn,
    { field: 'zipName', title: '文件名', minWidth: 200, formatter: ({ row }) => shownName(row) },
    { field: 'type', title: '类型', width: 72 },
    { field: 'status', title: '导出状态', width: 98 },
    { field: 'exportFolder', title: '导出格式', width: 76, ...codeColumn(exportForms) },
    { field: 'clerkName', title: '导出人', width: 86 },
    {
      field: 'fileSize',
      title: '文件大小',
      width: 86,
      align: 'right',
      visible: Boolean(signedInUser().imgServer),
      formatter: ({ row }) => sizeText(row.fileSize),
    },
    { field: 'createTime', title: '创建时间', width: 152 },
    { field: 'downloadState', title: '下载状态', width: 98, visible: downloads !== undefined },
    { field: 'actions', title: '操作', fixed: 'right', ...(downloads ? { minWidth: 236 } : { width: 130 }) },
  ]
  const columns = useHeaderFilters<ExportTask, TaskQuery, Extra>({
    list,
    columns: all,
    filters: () => ({
      type: { options: kindChoices, single: true, field: 'type' },
      status: { options: exportChoices, single: true, field: 'status' },
      downloadState: { options: downloadChoices, single: true, field: () => ({}) },
      clerkName:
        scope.value === 'all'
          ? { options: choicesOf(staff.items, 'name', 'id'), single: true, searchable: true, field: 'clerkId' }
          : undefined,
    }),
    filtered: () => (list.page = 1),
  })

  const states = shallowRef<Chosen>([])
  const headers = reactive({
    chosen: computed(() => ({ ...columns.headers!.chosen, downloadState: states.value })),
    filter(column: string, chosen: Chosen) {
      states.value = column === 'downloadState' ? chosen : []
      if (column !== 'downloadState') columns.headers!.filter(column, chosen)
    },
  })
  const rows = computed(() =>
    list.rows.filter((task) => !downloads || !states.value.length || states.value.includes(downloads.of(task).state)),
  )

  return { columns, headers, list: reactive({ ...toRefs(list), rows }) }
}
