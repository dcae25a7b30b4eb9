import type { RouteRecordRaw } from 'vue-router'

export const customerScreens: RouteRecordRaw[] = []
