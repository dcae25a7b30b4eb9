import type { RouteRecordRaw } from 'vue-router'

export const marketingScreens: RouteRecordRaw[] = [
  // Activities and their editors

  // Sign-ups, rewards and what was bought

  // Cases and figures
]
