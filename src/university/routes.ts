import type { RouteRecordRaw } from 'vue-router'

export const universityScreens: RouteRecordRaw[] = [
  // Courses and their lessons

  // Questions, papers, exercises and exams
  {
    name: 'bankManage',
    path: '/bankManage',
    component: () => import('./banks/BankManage.vue'),
    meta: { title: '题库管理', isTab: true, keepAlive: true },
  },
  {
    name: 'paperManage',
    path: '/paperManage',
    component: () => import('./papers/PaperManage.vue'),
    meta: { title: '试卷管理', isTab: true, keepAlive: true },
  },
  {
    name: 'exerciseManage',
    path: '/exerciseManage',
    component: () => import('./exercises/ExerciseManage.vue'),
    meta: { title: '练习管理', isTab: true, keepAlive: true },
  },

  // The learner's pages

  // Offline courses, memberships and statistics
]
