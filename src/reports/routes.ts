import type { RouteRecordRaw } from 'vue-router'

export const reportScreens: RouteRecordRaw[] = [
  // Boards and decisions

  // Where customers come from, and where they are lost

  // Stores side by side
]
