import { defineStore } from 'pinia'
import type { LocationQuery, RouteMeta, RouteParams } from 'vue-router'
import { getDateStrByFormat, rangePickerOptions } from './helpers/dates'
import { requestStoreApi } from './request'
import { localStore } from './storage'

export interface TagRecord {
  name: string
  path: string
  meta: RouteMeta
}

/** A tab of the main frame; it keeps the query of the visit that added it. */
export interface TabRecord {
  name: string
  query: LocationQuery
  params: RouteParams
  path: string
  isTab: boolean
  title: string
}

export interface AreaNode {
  value: string
  label: string
  children?: AreaNode[]
}

const firstTag: TagRecord = { name: 'main', path: '/', meta: { title: '首页' } }

/** What several screens of one window share. Only `tableFixedObj` survives a reload. */
export const useAppStore = defineStore('app', {
  state: () => ({
    /** The routes opened in this window, in order of opening. */
    tags: [firstTag],
    checkTag: 'main',
    mainTabs: [] as TabRecord[],
    elTabsName: '',
    chatStatus: false,
    chatList: [] as unknown[],
    /** Per list screen, by the first segment of its path: how many columns are fixed on the left. */
    tableFixedObj: localStore.get('tableFixedObj') ?? {},
    siteProvinces: [] as AreaNode[],
    /** The comment that the review screen showed last. */
    commentId: '',
  }),
  getters: {
    // both depend on the clock, so they are functions of the moment and never cached
    submitTime: () => () => getDateStrByFormat(),
    rangePickerOptions: () => () => rangePickerOptions(),
  },
  actions: {
    addTag(route: TagRecord) {
      if (!this.tags.some(({ name }) => name === route.name)) this.tags.push(route)
    },
    setTag(name: string) {
      this.checkTag = name
    },
    close(index: number) {
      this.tags.splice(index, 1)
    },
    closeOther(index: number) {
      this.tags = this.tags.slice(index, index + 1)
    },
    updateMainTabs(tabs: TabRecord[]) {
      this.mainTabs = tabs
    },
    updateTabsName(name: string) {
      this.elTabsName = name
    },
    connChat() {
      this.chatStatus = true
    },
    closeChat() {
      this.chatStatus = false
    },
    updataChatList(message: unknown) {
      this.chatList.push(message)
    },
    setTableFixedObj(counts: Record<string, number>) {
      if (Object.keys(counts).length) localStore.set('tableFixedObj', counts)
      this.tableFixedObj = counts
    },
    async getProvinces() {
      const reply = await requestStoreApi<AreaNode[]>({ url: 'sorvane/AreaInfo/List', method: 'get' }).catch(
        () => undefined,
      )
      if (reply?.code === 1) this.siteProvinces = reply.data
    },
  },
})
