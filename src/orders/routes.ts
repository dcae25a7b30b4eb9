import type { RouteRecordRaw } from 'vue-router'

export const orderScreens: RouteRecordRaw[] = []
