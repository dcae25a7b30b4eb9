import type { RouteRecordRaw } from 'vue-router'

export const financeScreens: RouteRecordRaw[] = []
