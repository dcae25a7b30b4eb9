export { loadArticleTabs, type ArticlePlace } from './reading/articles.api'
export { default as ReadingList } from './reading/ReadingList.vue'
export type { ReadingQuery, ReadingSource } from './reading/readingSource'
