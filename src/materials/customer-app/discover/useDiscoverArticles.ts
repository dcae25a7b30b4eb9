import { computed, watch } from 'vue'
import { useContent } from '@/common/content'
import { choicesOf, useList, usePagedList } from '@/core/blocks'
import { required } from '@/core/helpers/texts'
import { publishAction, publishStates } from '../../publishing'
import {
  deleteArticle,
  loadArticle,
  loadArticles,
  loadLabels,
  loadSubTypes,
  loadTypes,
  publishArticle,
  saveArticle,
  type ArticleForm,
  type ArticleQuery,
  type DiscoverArticle,
} from './discoverArticles.api'

const blank = (): ArticleForm => ({
  id: '',
  articleTypeId: '',
  subTypeId: '',
  labelIdList: [],
  articleTitle: '',
  coverUrl: '',
  articleIntroduction: '',
  isBanner: 0,
  isHot: 0,
  isScroll: 0,
  articleDetail: '',
})

/** What a category is divided into, for a search or a form. */
function useSubTypes(typeId: () => number | '') {
  const list = useList(() => loadSubTypes(typeId()), { about: typeId, when: typeId })
  return computed(() => (typeId() ? choicesOf(list.rows, 'value', 'id') : []))
}

export function useDiscoverArticles() {
  const list = usePagedList({
    load: loadArticles,
    defaults: (): ArticleQuery => ({ articleTitle: '', isBanner: '', isHot: '', discoverTypeId: '', subTypeId: '' }),
  })
  const articles = useContent<DiscoverArticle, ArticleForm>({
    what: '文章',
    list,
    form: {
      blank,
      load: ({ id }) => loadArticle(id),
      rules: {
        articleTypeId: required('请选择文章分类', 'change'),
        subTypeId: required('请选择子分类', 'change'),
        articleTitle: required('请输入标题'),
        coverUrl: required('请上传封面图', 'change'),
        articleIntroduction: required('请输入内容摘要'),
      },
      save: saveArticle,
      together: { articleTypeId: ['subTypeId'] },
      labels: {
        articleTitle: '标题名称',
        coverUrl: '封面图片',
        articleIntroduction: '内容摘要',
        articleDetail: '内容',
      },
    },
    actions: [publishAction(list, publishStates, ({ id }, status) => publishArticle(id, status))],
    remove: { ask: '此操作将删除该文章信息, 是否继续?', send: ({ id }) => deleteArticle(id) },
  })

  const types = useList(loadTypes)
  const labels = useList(loadLabels)
  const searchedSubTypes = useSubTypes(() => list.query.discoverTypeId)
  watch(
    () => list.query.discoverTypeId,
    () => (list.query.subTypeId = ''),
  )

  return {
    list,
    articles,
    types: computed(() => choicesOf(types.rows, 'value', 'id')),
    labels: computed(() => choicesOf(labels.rows, 'value', 'id')),
    searchedSubTypes,
    subTypes: useSubTypes(() => articles.dialog.form.articleTypeId),
  }
}
