import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import { storeApi } from '@/common/apis'
import type { AreaNode } from './region'

const loadProvinces = () => storeApi.get<AreaNode[]>('sorvane/AreaInfo/List', undefined, { quiet: true })

/** The country's regions, fetched once for the window; nobody has to be signed in for them. */
export const useRegions = defineStore('regions', () => {
  const provinces = shallowRef<AreaNode[]>([])
  async function loadIfMissing() {
    if (provinces.value.length) return
    const result = await loadProvinces()
    if (result.ok) provinces.value = result.data ?? []
  }
  return { provinces, loadIfMissing }
})
