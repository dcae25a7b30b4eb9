import { defineStore } from 'pinia'
import type { LocationQuery, RouteParams } from 'vue-router'
import { localValue } from '../storage'

/** A tab of the main frame; it keeps the query of the visit that added it. */
export interface TabRecord {
  name: string
  query: LocationQuery
  params: RouteParams
  path: string
  isTab: boolean
  title: string
}

export const storedTabs = localValue<TabRecord[]>('updateMainTabs')

/** The tabs of this window, and the name of the marked one. */
export const useTabStore = defineStore('tabs', { state: () => ({ tabs: [] as TabRecord[], current: '' }) })
