import { codeTable } from '@/core/blocks'

/** Of modules, cases, and what stands on a page. */
export const shownStates = codeTable({
  shown: { code: 1, text: '显示' },
  hidden: { code: 0, text: '隐藏' },
})

/** How a case opens at the counter. */
export const caseViews = codeTable({
  large: { code: 1, text: '单张大图' },
  tiled: { code: 2, text: '多图平铺' },
})
/** What a case begins with. */
export const mediaOrders = codeTable({
  picturesFirst: { code: 1, text: '图片在前' },
  filmsFirst: { code: 2, text: '视频在前' },
})

/** What the counter's home page shows. */
export const homeContents = codeTable({
  pictures: { code: 1, text: '轮播图片' },
  film: { code: 2, text: '视频' },
})
/** The ground of the counter's pages; what is written on it is of the other kind. */
export const pageColours = codeTable({
  dark: { code: 1, text: '深色' },
  light: { code: 2, text: '浅色' },
})
