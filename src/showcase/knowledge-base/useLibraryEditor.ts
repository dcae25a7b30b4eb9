import { caseClasses } from '@/common/cases'
import { useContent, useSharedLabels } from '@/common/content'
import { usePagedList } from '@/core/blocks'
import { useHeaderFilters, type GridColumn } from '@/core/grid'
import { textOf } from '@/core/helpers/textOf'
import { required } from '@/core/helpers/texts'
import {
  deleteCase,
  loadCase,
  loadCases,
  saveCase,
  showCase,
  type CaseForm,
  type EditorQuery,
  type CaseRow,
} from './library.api'

const blank = (): CaseForm => ({
  id: '',
  title: '',
  thumbnailUrl: '',
  caseType: 0,
  labelIds: ',,',
  isHot: 0,
  falseBrowserNum: '',
  falseDownNum: '',
  zipUrl: '',
  zipName: '',
  zipLength: 0,
  content: '',
  isShow: 1,
})

const columns: GridColumn<CaseRow>[] = [
  { field: 'thumbnailUrl', title: '封面', width: 136 },
  { field: 'title', title: '标题', minWidth: 140 },
  { field: 'caseType', title: '活动分类', width: 94, formatter: ({ row }) => caseClasses.text(row.caseType) },
  { field: 'labelIds', title: '活动标签', width: 100 },
  { field: 'realBrowserNum', title: '活动数据', width: 142 },
  { field: 'zipLength', title: '压缩包大小', width: 92, align: 'right' },
  { field: 'isShow', title: '是否展示', width: 94 },
  { field: 'isHot', title: '是否热门', width: 94, formatter: ({ row }) => (row.isHot ? '热门推荐' : '非热门推荐') },
  { field: 'updateTime', title: '更新时间', width: 96, sortable: true },
]
const yesOrNo = (yes: string, no: string) => [
  { label: no, value: '0' },
  { label: yes, value: '1' },
]

/** The knowledge base as the content team keeps it for all stores. */
export function useLibraryEditor() {
  const labels = useSharedLabels()
  const list = usePagedList({
    load: loadCases,
    totalAs: 'totalResult',
    defaults: (): EditorQuery => ({ title: '', labelId: '', caseType: '', isShow: '', isHot: '' }),
  })
  const filtered = useHeaderFilters({
    list,
    columns,
    filters: {
      caseType: {
        options: caseClasses.options.map(({ label, value }) => ({ label, value: String(value) })),
        single: true,
        field: 'caseType',
      },
      isShow: { options: yesOrNo('展示', '不展示'), single: true, field: 'isShow' },
      isHot: { options: yesOrNo('是', '否'), single: true, field: 'isHot' },
    },
  })

  const cases = useContent<CaseRow, CaseForm>({
    what: '案例',
    list,
    form: {
      blank,
      load: ({ id }) => loadCase(id),
      check: ({ content }) => (textOf(content) ? undefined : '请添加内容'),
      rules: {
        thumbnailUrl: required('封面不能为空', 'change'),
        title: required('标题不能为空'),
        caseType: required('类型不能为空', 'change'),
        falseBrowserNum: required('活动数据不能为空'),
        zipUrl: required('压缩包显示不能为空', 'change'),
      },
      labels: {
        title: '标题',
        thumbnailUrl: '封面',
        labelIds: '标签',
        zipUrl: '压缩包',
        content: '内容',
        isShow: '是否展示',
        isHot: '热门推荐',
      },
      save: saveCase,
      okText: '成功',
    },
    remove: { ask: '确定要删除吗', send: ({ id }) => deleteCase(id), okText: '删除成功' },
  })

  async function show({ id }: CaseRow, isShow: number) {
    const result = await showCase(id, isShow)
    if (result.ok) void list.refresh()
    return result
  }

  return { labels, list, filtered, cases, show }
}
