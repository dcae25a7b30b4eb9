import { useContent } from '@/common/content'
import { usePagedList, type Loss } from '@/core/blocks'
import { required } from '@/core/helpers/texts'
import { alreadyDone, mapData } from '@/core/request'
import { loadPosterCategories } from '../posters/posters.api'
import { loadVideos } from '../videos/studioVideos.api'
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

/** Posters and videos are found by their category. */
async function lossWith({ id, categoryName, categoryType }: Category): Loss {
  if (categoryTypes.is(categoryType, 'video')) {
    const videos = await loadVideos({ videoName: '', categoryId: id, pageNumber: 1, pageSize: 10 })
    return mapData(videos, ({ totalElements: count }) => count > 0 && `“${categoryName}”下还有 ${count} 个视频。`)
  }
  if (!isTree(categoryType)) return mapData(alreadyDone, () => undefined)
  return mapData(await loadPosterCategories(), (all) => {
    const count = (all ?? []).filter(({ parentId }) => parentId === id).length
    return count > 0 && `“${categoryName}”下还有 ${count} 个子分类。`
  })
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
    remove: { ask: '此操作将删除该分类, 是否继续?', loss: lossWith, send: ({ id }) => deleteCategory(id) },
  })

  return { list, categories }
}
