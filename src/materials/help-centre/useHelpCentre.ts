import { computed, ref } from 'vue'
import { unfinishedFilms, useContent } from '@/common/content'
import { isContentTeam } from '@/common/roles'
import { useLink, useList, useLoaded } from '@/core/blocks'
import { idFrom } from '@/core/helpers/numbers'
import { textOf } from '@/core/helpers/textOf'
import { required } from '@/core/helpers/texts'
import {
  deleteEntry,
  loadEntries,
  loadEntry,
  loadForm,
  loadTree,
  saveEntry,
  type HelpBranch,
  type HelpForm,
  type HelpQuery,
  type HelpRow,
} from './helpCentre.api'

export interface HelpNode {
  /** Categories and entries are numbered apart. */
  key: string
  id: number
  label: string
  isEntry: boolean
  children?: HelpNode[]
}

/** The entries of a category stand before the categories below it. */
const nodesOf = (branches: HelpBranch[] | null): HelpNode[] =>
  (branches ?? []).map(({ id, categoryName, centers, children }) => ({
    key: `category-${id}`,
    id,
    label: categoryName,
    isEntry: false,
    children: [
      ...(centers ?? []).map((entry) => ({
        key: `entry-${entry.id}`,
        id: entry.id,
        label: entry.title,
        isEntry: true,
      })),
      ...nodesOf(children),
    ],
  }))

export function useHelpCentre() {
  const keeps = isContentTeam()
  const tree = useList(() => loadTree(keeps))
  const nodes = computed(() => nodesOf(tree.rows))

  const list = useList((query: HelpQuery) => loadEntries(keeps, query), {
    defaults: (): HelpQuery => ({ title: '', categoryId: '', productType: '', isShow: '' }),
    when: () => false, // but by a choice, a search or a change
  })

  /** The entry that is read; without one, the list is shown. */
  const entryId = ref<number>()
  const reading = useLoaded(() => loadEntry(entryId.value!), {
    about: () => entryId.value,
    when: () => entryId.value,
  })

  async function choose({ id, isEntry }: Pick<HelpNode, 'id' | 'isEntry'>) {
    list.query.title = ''
    entryId.value = isEntry ? id : undefined
    if (isEntry) return
    list.query.categoryId = id
    await list.reload()
  }

  /** Through all categories. */
  function search() {
    entryId.value = undefined
    Object.assign(list.query, { ...list.defaults(), title: list.query.title })
    return list.search()
  }

  useLink(({ customerId }) => {
    if (Number(customerId)) entryId.value = idFrom(customerId)
  })

  const entries = useContent<HelpRow, HelpForm, typeof list>({
    what: '帮助中心',
    list,
    form: {
      blank: () => ({ id: '', path: [], title: '', productType: '', isShow: 1, content: '', films: [] }),
      load: ({ id }) => loadForm(id),
      check({ content, films }) {
        return textOf(content) ? unfinishedFilms(films) : '请添加内容'
      },
      rules: {
        path: required('分类不能为空', 'change'),
        productType: required('产品类别不能为空', 'change'),
        title: required('标题不能为空'),
      },
      labels: {
        path: '分类',
        title: '标题',
        productType: '产品类别',
        isShow: '是否展示',
        content: '内容',
        films: '视频',
      },
      save: saveEntry,
      saved: tree.reload,
    },
    remove: {
      ask: '确定要删除吗',
      async send({ id }) {
        const result = await deleteEntry(id)
        if (result.ok) void tree.reload()
        return result
      },
    },
  })

  /** The table names the categories, and has lost the entries of those that are gone. */
  const followCategories = () => Promise.all([tree.reload(), list.searched && list.refresh()])

  return { keeps, tree, nodes, list, entries, entryId, reading, choose, search, followCategories }
}
