import { computed } from 'vue'
import { categoryTree, useContent } from '@/common/content'
import { isLeader, isOperator } from '@/common/roles'
import { useList, usePagedList } from '@/core/blocks'
import { required } from '@/core/helpers/texts'
import {
  deleteStrategy,
  loadCategories,
  loadStrategies,
  loadStrategy,
  saveStrategy,
  type Strategy,
  type StrategyForm,
  type StrategyQuery,
} from './strategies.api'

export function useStrategies() {
  const list = usePagedList({
    paging: 'list',
    load: loadStrategies,
    totalAs: 'totalPage',
    defaults: (): StrategyQuery => ({ titleName: '', categoryId: 1, categoryId1: '', categoryId2: '' }),
    about: ({ categoryId }) => categoryId,
    keptOnReset: ['categoryId'],
  })
  const stage = computed({
    get: () => list.query.categoryId,
    set: (categoryId) => void Object.assign(list.query, { categoryId, categoryId1: '', categoryId2: '' }),
  })

  const categories = useList(() => loadCategories(stage.value), { about: () => stage.value })

  const mayEdit = isOperator()
  const strategies = useContent<Strategy, StrategyForm>({
    what: '文章攻略',
    list,
    form: {
      blank: () => {
        const { categoryId, categoryId1, categoryId2 } = list.query
        return { id: '', titleName: '', categoryId, categoryId1, categoryId2, picUrl: '', content: '' }
      },
      load: ({ id }) => loadStrategy(id),
      rules: { titleName: required('请输入标题') },
      save: saveStrategy,
      labels: { category: '攻略分类', titleName: '标题名称', picUrl: '封面图片', content: '内容' },
      together: { category: ['categoryId', 'categoryId1', 'categoryId2'] },
    },
    mayEdit,
    mayView: isLeader(),
    remove: mayEdit
      ? { ask: '此操作将永久删除该文件, 是否继续?', send: ({ id }) => deleteStrategy(id), okText: true }
      : undefined,
    after: list.reset, // no search hides the new article
  })

  return { list, stage, strategies, mayEdit, tree: computed(() => categoryTree(categories.rows)) }
}
