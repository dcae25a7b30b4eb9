import type { Area } from '../../common/area'
import { boardEndpoints, boardPage } from './board'
import { peopleEndpoints, statementPage } from './people'
import { courseStudyPage, storeCreditPage, storeEndpoints, storeStudyPage } from './stores'

/** How far people, stores and courses have come. */
export const studyStatistics: Area = {
  name: 'studyStatistics',
  menu: [
    { directory: '商学院', name: '简报看板', url: boardPage, roles: 'operator' },
    { directory: '商学院', name: '员工学习统计', url: statementPage, roles: [] },
    { directory: '商学院', name: '考试统计', url: '/userExamStatistics', roles: [] },
    { directory: '商学院', name: '学习计划统计', url: '/userPlanStatistics', roles: [] },
    { directory: '商学院', name: '员工学时排行', url: '/userStudyRanking', roles: [] },
    { directory: '商学院', name: '员工学分排行', url: '/userCreditRanking', roles: [] },
    { directory: '商学院', name: '门店学时排行', url: storeStudyPage, roles: [] },
    { directory: '商学院', name: '门店学分排行', url: storeCreditPage, roles: [] },
    { directory: '商学院', name: '课程统计', url: courseStudyPage, roles: [] },
  ],
  endpoints: { openPlatform: [...peopleEndpoints, ...storeEndpoints, ...boardEndpoints] },
}
