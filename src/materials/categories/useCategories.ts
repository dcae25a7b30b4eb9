import { useContent } from '@/common/content'
import { usePagedList } from '@/core/blocks'
import { required } from '@/core/helpers/texts'
import { mapData } from '@/core/request'
import {
  categoryTypes,
  deleteCategory,
  isTree,
  loadCategories,
  loadCategory,
  saveCategory,
  type Category,
  type CategoryForm,
  type CategoryQuery,
} from './categories.api'

const top = '一级分类'

/** The one above may be gone: that holds nobody up. */
async function loadName(id: number) {
  const result = await loadCategory(id, { quiet: true })
  return result.ok && result.data ? result.data.categoryName : '已删除'
}

/** The record, with the name of the one above it. */
async function loadForm({ id, parentId }: Category) {
  const [result, parentName] = await Promise.all([loadCategory(id), parentId ? loadName(parentId) : top])
  return mapData(result, (category): CategoryForm => category && { ...category, parentName })
}

export function useCategories() {
  const list = usePagedList({
    load: loadCategories,
    defaults: (): CategoryQuery => ({ categoryName: '', categoryType: categoryTypes.codes.article }),
    about: ({ categoryType }) => categoryType,
  })
  const categories = useContent<Category, CategoryForm>({
    what: '分类',
    list,
    form: {
      blank: () => ({
        id: '',
        parentId: 0,
        parentName: top,
        categoryName: '',
        categoryType: list.query.categoryType,
        iconUrl: '',
        iconActivateUrl: '',
      }),
      load: loadForm,
      rules: { categoryName: required('请输入分类名称') },
      save: saveCategory,
    },
    actions: [
      {
        text: '添加子分类',
        shown: () => isTree(list.query.categoryType),
        run: ({ id, categoryName }): unknown => categories.dialog.add({ parentId: id, parentName: categoryName }),
      },
    ],
    remove: { ask: '此操作将删除该分类, 是否继续?', send: ({ id }) => deleteCategory(id) },
  })

  return { list, categories }
}
