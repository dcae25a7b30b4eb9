import { erpApi } from '@/common/apis'

interface SharedLabel {
  id: number
  scheduleLabel: string
}

/** The one catalogue that all stores share. */
const catalogue = { type: '4', storeId: 0 }

export const loadSharedLabels = (options?: { quiet: boolean }) =>
  erpApi.post<SharedLabel[]>('sorvane/photoControl/getScheduleLabels', catalogue, options)
export const addSharedLabel = (scheduleLabel: string) =>
  erpApi.post('sorvane/photoControl/addScheduleLabels', { ...catalogue, scheduleLabel })
