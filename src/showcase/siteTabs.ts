import type { ShowcaseModule } from './showcase.api'

/** Between 首页 and 我的, at the foot of the site. */
const mostTabs = 3

const isShown = ({ status }: Pick<ShowcaseModule, 'status'>) => Number(status) === 1
export const tabsOf = (modules: readonly ShowcaseModule[]) => modules.filter(isShown).slice(0, mostTabs)

export const titleRefusal = (title: string) =>
  title.length < 2 || title.length > 3 ? '模块的标题应该为2-3个字符' : undefined

export const tabsRefusal = (status: number, others: readonly ShowcaseModule[]) =>
  status === 1 && others.filter(isShown).length >= mostTabs ? '除首页和我的外 最多显示三个模块' : undefined
