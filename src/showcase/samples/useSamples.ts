import { useAnswer, usePagedList } from '@/core/blocks'
import type { GridColumn } from '@/core/grid'
import { useSampleTypes } from '../sampleTypes'
import { loadSamples, type SampleQuery, type SampleRow } from './samples.api'

export const sampleColumns: GridColumn<SampleRow>[] = [
  { field: 'value', title: '样片风格', minWidth: 160, sortable: true },
  { field: 'sampleTitle', title: '样片标题', minWidth: 260, sortable: true },
  { field: 'createTime', title: '交付时间', width: 180, sortable: true },
]

/** The samples, as the operator's editor and the stores search them. */
export function useSamples() {
  const list = usePagedList({
    load: loadSamples,
    defaults: (): SampleQuery => ({ type: '', sampleTitle: '', startTime: '', endTime: '' }),
  })
  return { list, types: useSampleTypes('添加样片风格'), view: useAnswer(() => import('./SampleView.vue')) }
}
