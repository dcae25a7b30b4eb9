import type { RouteRecordRaw } from 'vue-router'

export const paymentScreens: RouteRecordRaw[] = []
