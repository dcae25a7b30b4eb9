import type { RouteRecordRaw } from 'vue-router'

export const selectionScreens: RouteRecordRaw[] = []

export const selectionPages: RouteRecordRaw[] = []
