import type { RouteRecordRaw } from 'vue-router'

export const deliveryScreens: RouteRecordRaw[] = []
