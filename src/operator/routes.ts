import type { RouteRecordRaw } from 'vue-router'

export const operatorScreens: RouteRecordRaw[] = [
  // The franchise stores, their groups and settings

  // Mini-programs and the whitelist

  // Dashboard and reports over all stores

  // Image servers, problems, feedback, versions and the call log
]
