import { auditActions, useContent } from '@/common/content'
import { useList, usePagedList } from '@/core/blocks'
import { required } from '@/core/helpers/texts'
import {
  auditPoster,
  deletePoster,
  loadPosterCategories,
  loadPosters,
  savePoster,
  type Poster,
  type PosterForm,
  type PosterQuery,
} from './posters.api'

export function usePosters() {
  const categories = useList(loadPosterCategories)
  const list = usePagedList({
    load: loadPosters,
    defaults: (): PosterQuery => ({ auditStatus: '0', selectedCategory: [] }),
  })

  const posters = useContent<Poster, PosterForm>({
    what: '海报',
    list,
    form: {
      blank: () => ({ id: '', posterName: '', url: '', selectedCategory: [] }),
      fromRow: ({ id, posterName, url, categoryId1, categoryId2 }) => ({
        id,
        posterName,
        url,
        selectedCategory: [categoryId1, categoryId2].flatMap((category) => category || []),
      }),
      rules: { posterName: required('请输入标题') },
      save: savePoster,
      // it waits for its review now
      saved: list.reset,
    },
    actions: auditActions(list, ({ id }, status) => auditPoster(id, status)),
    remove: { ask: '此操作将删除该文章信息, 是否继续?', send: ({ id }) => deletePoster(id) },
  })

  return { list, posters, categories }
}
