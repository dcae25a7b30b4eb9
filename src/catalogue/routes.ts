import type { RouteRecordRaw } from 'vue-router'

export const catalogueScreens: RouteRecordRaw[] = []
