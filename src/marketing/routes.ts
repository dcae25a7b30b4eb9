import type { RouteRecordRaw } from 'vue-router'
import { paths } from './paths'

export const marketingScreens: RouteRecordRaw[] = [
  // Activities and their editors
  {
    name: 'activityList',
    path: paths.activities,
    component: () => import('./activities/ActivityList.vue'),
    meta: { title: '活动列表', isTab: true, keepAlive: true },
  },
  {
    name: 'hupeng',
    path: paths.invitationEditor,
    component: () => import('./editor/kinds/InvitationEditor.vue'),
    meta: { title: '呼朋唤友', isTab: true, keepAlive: true },
  },

  // Sign-ups, rewards and what was bought

  // Cases and figures
]
