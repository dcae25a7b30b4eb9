import type { RouteRecordRaw } from 'vue-router'

export const scheduleScreens: RouteRecordRaw[] = []
