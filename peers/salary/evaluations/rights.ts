import type { Page } from '../../common/page'

export const evaluationRights = {
  list: '_user_evaluate',
  satisfaction: 'user_satisfied',
  settings: 'user_evaluate_set',
}

const page = '/evaluation'
/** The page begins with its list, also for those who have nothing else of it. */
export const evaluationReaders = [page, evaluationRights.list]

/** One screen with three views, whose flags begin in two ways. */
export const evaluationMenu: Page[] = [
  {
    directory: '薪资',
    name: '客户评价',
    url: page,
    key: '',
    roles: ['前台', '门市'],
    buttons: { user_evaluate: '评价列表' },
  },
  {
    directory: '薪资',
    name: '员工评价',
    key: 'user',
    roles: [],
    buttons: { satisfied: '员工满意度', evaluate_set: '评价设置' },
  },
]
