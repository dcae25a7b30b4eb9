import type { RouteRecordRaw } from 'vue-router'

export const salaryScreens: RouteRecordRaw[] = [
  // Performance, its shares and piecework

  // Salary plans and what a month comes to

  // What customers say of staff, rewards and penalties
]
